using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Garage.Windows;

/// <summary>Label of the equipped tank, which stands behind the selected one.</summary>
public sealed class OwnTankTag : Widget
{
    private readonly Label _name = new(Look.Strong with { Size = 19 }) { Wraps = false };
    private readonly Panel _plate;
    private readonly BuyButtonWindow _buyRegion;

    public OwnTankTag(BuyButtonWindow buyRegion)
    {
        (_buyRegion, Anchor) = (buyRegion, Anchor.Fill);
        Children = [_plate = new Panel(new PanelStyle(Look.Night.Fade(0.75f)) { Cut = 8 })
        {
            Components = { new HorizontalLayout { Padding = new(20, 6), Align = Anchor.Centre } }, Children = [_name],
        }];
    }

    protected override void OnAfterFrame()
    {
        var garage = GarageTankSelectController.Current;
        var tank = garage?.Companion;
        _plate.Active = tank.Exists() && Camera.Main != null;
        if (!_plate.Active)
            return;
        _name.Text = Texts.Yours.GetLocalized(App.UserProfile?.EquippedTank?.Title ?? "");
        var seen = Camera.Main!.WorldToScreen(
            tank!.Object.Position + new Vector3(0, tank.Design.Hull.Height + tank.Design.Turret.Height + 1.1f, 0));
        // Placed above the gun of the front tank.
        var gun = garage!.TankInstance is { } front ? Camera.Main.WorldToScreen(front.Muzzle.Position + new Vector3(0, 0.5f, 0)).Y : seen.Y;
        var place = Placement.ToLocal(new(seen.X, MathF.Max(seen.Y, gun)));
        // Below an offer for the front tank and its countdown; to the left of them it may be higher.
        if (_buyRegion.Offer is { } offer && Placement.Locate(offer) is var taken)
            place.Y = MathF.Min(place.Y, taken.Y - 76 + (4 * MathF.Max(0, taken.X - place.X - (_plate.Rect.Width / 2))));
        _plate.Position = place - Rect.Centre;
    }
}
