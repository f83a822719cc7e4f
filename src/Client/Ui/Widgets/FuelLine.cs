using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Services.Ads;

namespace Duskroll.Ui.Widgets;

/// <summary>Fuel display beside a battle button. Shows a countdown when the fuel is empty, and a dot when a video brings more; a press
/// opens the ways to get fuel.</summary>
public sealed class FuelLine : Button
{
    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);

    private readonly VideoOffer _offer = VideoOffer.Fuel;
    private readonly GasBar _bar = new() { CanSize = new(24, 32), Spacing = 4, KeepsToPlaces = true };

    /// <summary>Fuel beyond the places, which rewards can bring.</summary>
    private readonly Label _more = new(Look.Value with { Size = 24 }) { Wraps = false, Active = false };
    private readonly AlertBadge _video = new();
    private readonly Countdown _time = new(Look.Value with { Size = 24 })
    {
        Anchor = Anchor.Left, Wraps = false, Format = static left => left.ToString(@"mm\:ss", CultureInfo.InvariantCulture),
    };

    private int _beyond;

    public FuelLine() : base(_plain)
    {
        Size = new(450, 40);
        Children =
        [
            new HorizontalLayout
            {
                Anchor = Anchor.Right, Position = new(-16, 0), Spacing = 10, Align = Anchor.Centre, Stretch = false,
                Children = [_bar, _more],
            },
            _time, _video,
        ];
        Clicked = static () => Host.Current.Get<Wallet>().GetFuel?.Invoke(0);
    }

    /// <summary>Shows the fuel that would remain after a battle of this mode, until <see cref="ResetEnergy"/>.</summary>
    public void FakeEnergyChanged(ModeData mode) => _bar.FakeEnergyChanged(mode);

    public void ResetEnergy() => _bar.ResetEnergy();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (App.UserProfile is not { } profile)
            return;
        ShowMore(profile.HasFreeEnergy ? 0 : Math.Max(0, profile.Energy - profile.MaxEnergy));
        _time.Until = profile is { Energy: 0, HasFreeEnergy: false } ? profile.GetRechargeEnergyTime(1) : null;
        var brings = !profile.HasFreeEnergy && profile.MaxEnergy - profile.Energy >= VideoOffer.CansForFuel
            && _offer is { Placement: not null, PauseEnd: null };
        if (_video.IsOn != brings)
            _video.IsOn = brings;
    }

    private void ShowMore(int fuel)
    {
        if (fuel == _beyond)
            return;
        _beyond = fuel;
        (_more.Active, _more.Text) = (fuel > 0, $"+{fuel}");
    }
}
