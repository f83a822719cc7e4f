using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Has something on the same object shown anew: when it is switched on, and in the frame after any change of the player,
/// also one that the clock brings.</summary>
public sealed class ProfileWatch(Action<LocalProfile> refresh) : Component
{
    private LocalProfile? _shown;
    private int _revision;

    /// <summary>Has it shown anew in the next frame, for what changed besides the player.</summary>
    public void Refresh() => _shown = null;

    protected override void OnEnabled()
    {
        Refresh();
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (App.UserProfile is not { } profile || (profile == _shown && profile.Revision == _revision))
            return;
        (_shown, _revision) = (profile, profile.Revision);
        refresh(profile);
    }
}
