using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Asks for permission to use the camera, which desktops always grant.</summary>
public sealed class CameraAuthorization : Component
{
    public event Action? Authorized;

    public event Action? Rejected;

    public void CheckPermission() => CallAuthorizedCallback();

    public void CallAuthorizedCallback() => Authorized?.Invoke();

    public void CallRejectedCallback() => Rejected?.Invoke();
}
