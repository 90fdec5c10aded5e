#pragma once

struct User;

// Starts the game that a friend plays: on the friend's own server where that can be reached.
void joinGame(const User& user);
