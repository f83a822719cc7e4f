using Duskroll.Engine.Interface;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Sets an image's picture and adapts the height to its aspect ratio.</summary>
    [Unused]
    public static void MainTextureKeepWidth(Image image, Picture picture)
    {
        image.Picture = picture;
        var scale = image.Object.LocalScale;
        image.Object.LocalScale = scale with { Y = scale.X * picture.Height / picture.Width };
    }

    /// <summary>Sets an image's picture and adapts the width to its aspect ratio.</summary>
    [Unused]
    public static void MainTextureKeekHeight(Image image, Picture picture)
    {
        image.Picture = picture;
        var scale = image.Object.LocalScale;
        image.Object.LocalScale = scale with { X = scale.Y * picture.Width / picture.Height };
    }

    /// <summary>Returns the content's position at which the target is where the content is now.</summary>
    [Unused]
    public static Vector2 SnapPosition(Widget scroll, Widget content, Widget target)
    {
        return At(content) - At(target);

        Vector2 At(Widget widget) => scroll.Placement.ToLocal(new(widget.Object.Position.X, widget.Object.Position.Y));
    }

    [Unused]
    public static void SnapTo(Widget content, Vector2 position) => content.Position = position;

    /// <summary>Scrolls a list to an item.</summary>
    [Unused]
    public static void SnapToRect(Widget scroll, Widget content, Widget target) => SnapTo(content, SnapPosition(scroll, content, target));

    [Unused]
    public static void SnapToRectHorizontal(Widget scroll, Widget content, Widget target) =>
        SnapTo(content, SnapPosition(scroll, content, target) with { Y = content.Position.Y });

    [Unused]
    public static void SnapToRectVertical(Widget scroll, Widget content, Widget target) =>
        SnapTo(content, SnapPosition(scroll, content, target) with { X = content.Position.X });
}
