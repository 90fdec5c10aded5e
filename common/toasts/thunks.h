#pragma once

#include <string>

#include "base/Promise.h"
#include "base/Shared.h"
#include "common/toasts/ToastMessage.h"
#include "packages/kelta/Store.h"

namespace thunks {

void ShowToast(kelta::Store& store, ToastMessage message);
void DismissToast(kelta::Store& store, const Shared<ToastMessage>& message);  // a newer one stays: nobody has seen it
void SetNetworkingErrorToast(kelta::Store& store, const Failure& failure);    // says what is wrong with the network

// The same promise; when it fails, a toast says so.
template <class T>
Promise<T> FetchDataWithErrorToasts(kelta::Store& store, Promise<T> fetch) {
  try {
    co_return co_await fetch;
  } catch (const Failure& failure) {
    SetNetworkingErrorToast(store, failure);
    throw;
  }
}

}  // namespace thunks
