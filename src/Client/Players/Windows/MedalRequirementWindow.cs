/*
 * Shows a medal's picture and one sentence on how to earn it, in a pop-up that a click closes.
 * Build makes the picture and the labels, and Setup writes into them, so Build must have run
 * first. Setup can be called again for another medal, since it sets each value that depends on the
 * medal.
 */
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Explains how to earn a medal.</summary>
public sealed class MedalRequirementWindow : Window
{
    /// <summary>
    /// The same colour as in MedalItem, so that a missing medal looks alike in the list and here;
    /// change both together.
    /// </summary>
    private static readonly Color _shadow = new(0.085f, 0.1f, 0.115f);

    private Image _icon = null!;
    private Label _interrogation = null!;
    private Label _medalRequirement = null!;

    /// <summary><paramref name="requirement"/> describes medals that are neither for a cup nor for a weekly place.</summary>
    public void Setup(Picture? icon, bool won, TournamentData? tournament, int minPosition, string requirement = "")
    {
        (_icon.Picture, _icon.Grey, _icon.Color, _interrogation.Active) = (icon, !won, won ? Color.White : _shadow, !won);
        // The first reason that applies wins: a cup, then the given text, then the place. With no
        // cup and an empty text, a minPosition of 10 gives the sentence about finishing among the
        // best 10.
        _medalRequirement.Text = tournament != null ? Texts.WinCup.GetLocalized(tournament.Title)
            : requirement.Length > 0 ? requirement : Texts.FinishAmongBest.GetLocalized($"{minPosition}");
    }

    protected override void Build()
    {
        CoversGround = true;
        Children =
        [
            // A click anywhere closes the window.
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
            {
                // The negative margins stretch the button 400 beyond the window on each side. The
                // panel above it lets the pointer through, so clicks on the panel reach the button
                // too.
                Anchor = Anchor.Fill, Margins = new(-400), Shines = false, Clicked = Back,
            },
            new Panel(Look.Window)
            {
                Size = new(620, 520), StopsPointer = false, Children =
                [
                    _icon = new Image { Anchor = Anchor.Top, Position = new(0, -40), Size = new(300), StopsPointer = false },
                    _interrogation = new Label("?", Look.Heading with { Size = 84, Color = Look.Muted })
                    {
                        // The pivot puts the centre of the mark 228 below the panel's top. The
                        // picture spans 40 to 340, so that is about 0.63 of its height, the same
                        // share as in MedalItem.
                        Anchor = Anchor.Top, Pivot = new(0.5f), Position = new(0, -228), Wraps = false,
                    },
                    _medalRequirement = new Label(Look.Strong with { Size = 30, Align = TextAlign.Centre })
                    {
                        // Takes 370 to 480 of the panel's height of 520, which leaves 30 below the
                        // picture.
                        Anchor = Anchor.BottomEdge, Margins = new(50, 0, 50, 40), Height = 110, Align = Anchor.Centre,
                    },
                ],
            },
        ];
        // Turns the medal once.
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips = { new("Turn") { { Curve.Smooth((0, 0.05f), (0.22f, 1)), width => _icon.Object.LocalScale = new(width, 1, 1) } } },
        });
    }
}
