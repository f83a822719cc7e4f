using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

public static class RectTransformExtensions
{
    public static Vector2 GetSize(this Widget trans) => trans.Rect.Size;

    /// <summary>Sets the size around the pivot, regardless of the anchors.</summary>
    public static void SetSize(this Widget trans, Vector2 newSize) => trans.Placement.Resize(newSize);
}
