using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Calls a refresh method when its object is enabled, and when the player's profile has changed. Paused while the window closes,
/// since it may have returned items that it would take again.</summary>
public sealed class ProfileWatch(Action<LocalProfile> refresh) : Component
{
    private LocalProfile? _shown;
    private int _revision;

    private bool IsLeaving => GetAbove<Window>() is { Dismissing: true };

    /// <summary>Forces a refresh in the next frame, for changes outside the profile.</summary>
    public void Refresh() => _shown = null;

    /// <summary>Refreshes now instead of in the next frame, if the profile has changed.</summary>
    public void ShowChanges() => OnFrame();

    protected override void OnEnabled()
    {
        Refresh();
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (App.UserProfile is not { } profile || (profile == _shown && profile.Revision == _revision) || IsLeaving)
            return;
        (_shown, _revision) = (profile, profile.Revision);
        refresh(profile);
    }
}
