using Kelvo.Backend;
using Kelvo.Desktop;

namespace Kelvo.PushNotification;

/// <summary>Tells the back-end this device's push token. The user is never bothered with a failure.</summary>
public static class PushNotificationRegister
{
    /// <summary>Call it after each login, since the token is registered for the account.</summary>
    public static void RegisterPushNotification() => Device.Current.ListenForPushToken(OnTokenReceived);

    /// <summary>May be called on any thread.</summary>
    public static void OnTokenReceived(string? token)
    {
        if (token is null)
            return;

        AndroidDevicePushNotificationRegistration(token);
        BackendClient.RunCloudFunction("SetIgnorePushNotificationTag", () => { }, LogFailure);
    }

    public static void AndroidDevicePushNotificationRegistration(string token) =>
        BackendClient.RegisterForPush(token, () => { }, LogFailure);

    private static void LogFailure(BackendError error) => Log.Error(error.Message);
}
