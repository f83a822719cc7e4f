/*
 * Lets a won crate drop into view and then shows a label with its title and whether it can be
 * kept. The constructor prepares the model, the hidden label and the "Fall" clip; Show fills them
 * from the prize, then starts the clip and two delays that run alongside it.
 */
using Duskroll.Crates;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>The crate that was won in a battle. Without a free slot the player can't keep it.</summary>
public sealed class WonCrate : Widget
{
    /// <summary>How much a crate that can't be kept is darkened, from 0 to 1.</summary>
    private const float Shade = 0.25f;
    private const float FallTime = 0.3f;

    private readonly ModelView _crate = new() { Size = new(290, 250), Yaw = 205, Pitch = 14, StandsBelow = true };
    private readonly Label _name = new(Look.Strong with { Weight = 800, Color = Look.Gold, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(8, 10, 8, 0), Height = 34, Wraps = false,
    };
    private readonly Label _note = new(Look.Small with { Color = Look.Ink, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(8, 48, 8, 0), Height = 26, Wraps = false,
    };
    private readonly Label _help = new(Look.Small with { Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(12, 78, 12, 0), Height = 52,
    };
    private readonly Panel _label;
    private readonly AnimationPlayer _motion = new();

    public WonCrate()
    {
        Children =
        [
            _crate,
            _label = new Panel(BattleResultPack.Frame)
            {
                Pivot = new(0.5f, 0), Position = new(0, 133), Active = false, StopsPointer = false, Children = [_name, _note, _help],
            },
        ];
        // The crate drops from 700 to 0 in 0.3 s, bounces up to 26 at 0.38 s and rests from 0.46
        // s.
        _motion.Clips.Add(new("Fall")
        {
            { Curve.Smooth((0, 700), (FallTime, 0), (0.38f, 26), (0.46f, 0)), height => _crate.Position = new(0, height) },
        });
        Components.Add(_motion);
    }

    public void Show(UserChestSlots.ChestPrize prize)
    {
        var design = prize.Chest.Design;
        // Darkening goes into a new design, so the prize's own one keeps its colours.
        _crate.Model = Host.Get<ModelKit>().MakeCrate(prize.Succeeded ? design : new(Darken(design.Paint), Darken(design.Trim)));
        // In the air it has no shadow yet.
        _crate.CastsShadow = false;
        // Shares FallTime with the curve, so the shadow appears at the first touch, before the
        // bounce.
        After(FallTime, () => _crate.CastsShadow = true);
        _motion.Play("Fall");
        (_name.Text, _note.Text) = (prize.Chest.Title, prize.Succeeded ? Texts.CrateWaits : Texts.NoRoomForCrate);
        // A missing profile counts as having no VIP.
        _help.Text = prize.Succeeded ? "" : App.UserProfile is { HasVip: true } ? Texts.MakeRoomForCrate : Texts.MakeRoomOrGetVip;
        // The help text ends at 78 + 52 = 130 and needs the taller label; without it, the note
        // ends at 74.
        _label.Size = prize.Succeeded ? new(270, 84) : new(340, 140);
        After(0.5f, () => _label.Active = true);
    }

    /// <summary>
    /// Moves each channel a quarter of the way to Night: 0.8 against 0.4 gives 0.7.
    /// </summary>
    private static Color Darken(Color color) => Color.Lerp(color, Look.Night, Shade);
}
