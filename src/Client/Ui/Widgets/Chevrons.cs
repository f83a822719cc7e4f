using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Three arrows that point from an old value to a new one.</summary>
public sealed class Chevrons : HorizontalLayout
{
    public Chevrons()
    {
        (Spacing, Stretch) = (-34, false);
        Children = [Arrow(0.4f), Arrow(0.7f), Arrow(1)];
    }

    private static Image Arrow(float alpha) =>
        new(Icons.Get("next")) { Size = new(64), Color = Look.Amber.Fade(alpha), StopsPointer = false };
}
