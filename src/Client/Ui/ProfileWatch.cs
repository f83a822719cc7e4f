using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Has something on the same object shown anew: when it is switched on, and in the frame after any change of the player,
/// also one that the clock brings. In a window that closes nothing changes any more: it has given back what it held, and would take it
/// again. Shown again meanwhile, it catches up.</summary>
public sealed class ProfileWatch(Action<LocalProfile> refresh) : Component
{
    private LocalProfile? _shown;
    private int _revision;

    private bool IsLeaving => GetAbove<Window>() is { Dismissing: true };

    /// <summary>Has it shown anew in the next frame, for what changed besides the player.</summary>
    public void Refresh() => _shown = null;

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
