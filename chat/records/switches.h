#pragma once

namespace chat {

bool isUniChatAliasesEnabled();  // people see what they call their friends

}  // namespace chat
