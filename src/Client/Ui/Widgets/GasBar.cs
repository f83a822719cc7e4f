using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>The player's fuel as a row of cans, which fill and empty one by one. Also shows the progress of the next can, the locked
/// capacity that a first purchase unlocks, and free fuel in gold.</summary>
public sealed class GasBar : Widget
{
    /// <summary>Seconds per can.</summary>
    private const float StepTime = 0.05f;

    /// <summary>Number of steps in which the next can fills.</summary>
    private const int Parts = 24;

    private static readonly Picture _full = new("fuel/full");
    private static readonly Picture _free = new("fuel/free");
    private static readonly Picture _empty = new("fuel/empty");
    private static readonly Picture _locked = new("fuel/locked");

    private int? _cost;
    private float _delay;
    private (int Full, int Part, int Places, int All, bool IsFree) _shown;

    /// <summary>Size of one can.</summary>
    public Vector2 CanSize { get; set => SetMeasured(ref field, value); } = new(62, 84);

    public float Spacing { get; set => SetMeasured(ref field, value); } = 6;

    /// <summary>Number of additional cans that are previewed faintly.</summary>
    public int ToFill { get; set => SetPainted(ref field, value); }

    /// <summary>Whether only the places that the player can fill are shown: neither locked ones nor fuel beyond them.</summary>
    public bool KeepsToPlaces { get; init; }

    /// <summary>Number of full cans that are visible, during the animation as well.</summary>
    [ForTests]
    internal int FullCans => _shown.Full;

    /// <summary>Whether free fuel is shown.</summary>
    [ForTests]
    internal bool IsGolden => _shown.IsFree;

    /// <summary>Whether a first purchase would unlock more places. Without payments nobody can make one.</summary>
    public static bool HasLockedPlaces(LocalProfile profile) =>
        !profile.IsFirstIapBonusReceived && (profile.Paying || App.Store.CanMakePayments);

    /// <summary>Shows the fuel that would remain after a battle of this mode.</summary>
    public void FakeEnergyChanged(ModeData data) => _cost = data.EnergyCost;

    /// <summary>Shows the actual fuel again.</summary>
    public void ResetEnergy() => _cost = null;

    protected override float MeasureWidth() => App.UserProfile is { } profile ? (CountAll(profile) * (CanSize.X + Spacing)) - Spacing : 0;

    protected override float MeasureHeight(float width) => CanSize.Y;

    protected override void OnEnabled() => _shown = default;

    protected override void OnFrame()
    {
        if (App.UserProfile is not { } profile)
            return;
        // The player now sees the capacity from the first purchase.
        if (profile is { Paying: true, IsFirstIapBonusReceived: true, ViewPurchaseRewardDone: false })
            profile.ViewPurchaseRewardDone = true;
        var target = Math.Max(0, profile.Energy - (profile.HasFreeEnergy ? 0 : _cost ?? 0));
        var full = _shown.Full;
        _delay = full == target ? 0 : _delay + Clock.UnscaledDelta;
        for (; _delay >= StepTime && full != target; _delay -= StepTime)
            full += Math.Sign(target - full);
        var coming = profile.IsEnergyFull || full != target ? 0 : 1 - (profile.TimeToNextEnergy / profile.Data.TimePerNextEnergy);
        var state = (full, (int)(Parts * Math.Clamp(coming, 0, 1)), profile.MaxEnergy, CountAll(profile), profile.HasFreeEnergy);
        if (state.Item4 != _shown.All)
            ContentChanged();
        SetPainted(ref _shown, state);
    }

    private int CountAll(LocalProfile profile) =>
        KeepsToPlaces ? profile.MaxEnergy
            : Math.Max(HasLockedPlaces(profile) ? profile.MaxEnergyCapacity : profile.MaxEnergy, profile.Energy);

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < _shown.All; i++)
        {
            var picture = _shown.IsFree ? _free : i < _shown.Full ? _full : i < _shown.Places ? _empty : _locked;
            var place = new Rect(Rect.X + (i * (CanSize.X + Spacing)), Rect.Top - CanSize.Y, CanSize.X, CanSize.Y);
            painter.Picture(place, picture, Color.White);
            if (_shown.IsFree || i < _shown.Full)
                continue;
            if (i < _shown.Full + ToFill)
                painter.Picture(place, _full, Color.White.Fade(0.5f));
            else if (i == _shown.Full && i < _shown.Places)
                painter.Picture(place, _full, Color.White, fill: ImageFill.ToTop, amount: _shown.Part / (float)Parts);
        }
    }
}
