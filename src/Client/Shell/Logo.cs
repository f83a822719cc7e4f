/*
 * Stacks the emblem picture above the name in a box of fixed size.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>The game's emblem with its name below.</summary>
public sealed class Logo : Widget
{
    protected override void Build()
    {
        Size = new(900, 330);
        Children =
        [
            new Image(new("logo")) { Anchor = Anchor.Top, Size = new(320, 200), StopsPointer = false },
            new Label("Duskroll", Look.Title with { Size = 96, Weight = 900, Spacing = 22 })
            {
                // Half the letter spacing of 22, to make up for the gap after the last letter,
                // which would push the name off centre.
                Anchor = Anchor.Bottom, Position = new(11, 0), Wraps = false,
            },
        ];
    }
}
