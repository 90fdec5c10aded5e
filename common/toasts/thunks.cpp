#include "common/toasts/thunks.h"

#include "common/http/Networking.h"
#include "common/http/StatusCodes.h"
#include "common/toasts/actions.h"
#include "common/toasts/slices.h"

void thunks::ShowToast(kelta::Store& store, ToastMessage message) {
  store.dispatch(actions::SetCurrentToastMessage{share(std::move(message))});
}

void thunks::DismissToast(kelta::Store& store, const Shared<ToastMessage>& message) {
  if (message && store.state()[slices::CurrentToastMessage] == message)
    store.dispatch(actions::RemoveCurrentToastMessage{});
}

void thunks::SetNetworkingErrorToast(kelta::Store& store, const Failure& failure) {
  const auto* const refusal = dynamic_cast<const RequestFailure*>(&failure);
  const bool isOffline = refusal && refusal->HttpError != HttpProblem::OK;
  const int status = refusal ? refusal->StatusCode.value_or(0) : 0;
  const char* const message = status == StatusCodes::TOO_MANY_REQUESTS ? "Feature.Toast.NetworkingError.TooManyRequests"
                              : status == StatusCodes::UNAUTHORIZED    ? "Feature.Toast.NetworkingError.Unauthorized"
                              : isOffline                              ? "Feature.Avatar.Message.NoNetworkConnection"
                                          : "Authentication.Login.Response.SomethingWentWrong";
  ShowToast(store, {.toastType = ToastType::NetworkingError, .toastMessage = message});
}
