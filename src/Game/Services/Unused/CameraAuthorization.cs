using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Asks whether the game may use the camera. A desktop always says yes.</summary>
public sealed class CameraAuthorization : Component
{
    public event Action? Authorized;

    public event Action? Rejected;

    public void CheckPermission() => CallAuthorizedCallback();

    public void CallAuthorizedCallback() => Authorized?.Invoke();

    public void CallRejectedCallback() => Rejected?.Invoke();
}
