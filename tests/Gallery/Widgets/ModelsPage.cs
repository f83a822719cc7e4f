/*
 * Shows tank models turning or standing in panels, above a row of cards in their various states.
 * Make yields two plates and the row, and Show loads a design by name from the host's asset store
 * into a view that the caller has already set up.
 */
using Duskroll.Core;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>3D models inside the interface, and cards to choose from.</summary>
public sealed class ModelsPage : WidgetsPage
{
    public override string Name => "widgets/models";

    protected override IEnumerable<Widget> Make()
    {
        yield return Plate(
            new(40, -40), new(1000, 640), "ModelView: turn it", Show("massif", new() { Size = new(940, 520), CanTurn = true, Spin = 4 }));
        // The first plate ends at 40 + 1000 = 1040, so starting at 1080 leaves a gap of 40.
        yield return Plate(
            new(1080, -40), new(800, 640), "ModelView, sticking out",
            Show("gnat", new() { Size = new(740, 240) }),
            Show("nightfall", new() { Size = new(740, 240), Fill = 1.2f, Yaw = 90, Pitch = 4 }));
        // This row hangs from the bottom left, so its offset of 40 counts upwards, where the
        // plates use -40 from the top.
        yield return new HorizontalLayout
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), Spacing = 16, Align = Anchor.Bottom, Stretch = false,
            Children =
            [
                new ChoiceCard("Gnat", "Owned", new("tanks/gnat")),
                new ChoiceCard("Bramble Mk II", "In use", new("tanks/bramble-mk-ii")) { IsChosen = true },
                new ChoiceCard("Rampart", "2,000 silver", new("tanks/rampart")),
                new ChoiceCard("Whirl", "450 gold", new("tanks/whirl")) { Ribbon = { Text = "−50%" } },
                new ChoiceCard("Citadel", "From Captain", new("tanks/citadel")) { IsLocked = true },
                new Poster(new("maps/harvest-ridge"), "Weekend Convoy", "Double silver")
                {
                    IsChosen = true, Time = { Until = App.ServerTime.AddHours(28) },
                },
            ],
        };
    }

    /// <summary>
    /// Hands back the view it was given, so it can be set up, loaded and placed in one expression.
    /// </summary>
    private static ModelView Show(string design, ModelView view)
    {
        view.Show(Host.Current.Get<AssetStore>().Load<TankDesign>(design));
        return view;
    }
}
