using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Sets the alpha of all images and texts of its object and children.</summary>
public sealed class ChildrenAlphaModifier : Component
{
    /// <summary>Objects that are skipped, with their children.</summary>
    public List<SceneObject> SkipObjects { get; } = [];

    public void Modify(float alpha) => Modify(Object, alpha);

    private void Modify(SceneObject item, float alpha)
    {
        if (SkipObjects.Contains(item))
            return;
        foreach (var component in item.Components)
        {
            if (component is Image image)
                image.Color = image.Color.Fade(alpha);
            else if (component is Label label)
                label.Color = label.Color.Fade(alpha);
        }
        foreach (var child in item.Children)
            Modify(child, alpha);
    }
}
