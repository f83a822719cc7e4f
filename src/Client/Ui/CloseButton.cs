using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>The close button in the top right corner of a window.</summary>
public sealed class CloseButton : Button
{
    public CloseButton() : base(Look.Icon)
    {
        Anchor = Anchor.TopRight;
        Position = new(-28, -20);
        Size = new(Look.Touch, Look.Touch);
        IgnoresLayout = true;
        Children = [new Image(Icons.Get("close")) { Anchor = Anchor.Fill, StopsPointer = false }];
    }
}
