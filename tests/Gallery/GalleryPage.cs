namespace Duskroll.Gallery;

/// <summary>Shows a single window, model or effect. Derived classes are found automatically.</summary>
public abstract class GalleryPage
{
    /// <summary>Name of the page, with a slash after its group: "widgets/buttons".</summary>
    public abstract string Name { get; }

    /// <summary>Seconds after which a screenshot is taken.</summary>
    public virtual float ShotAfter => 0.5f;

    /// <summary>The window class that the page shows. Window classes without a page get a default one.</summary>
    public virtual Type? Window => null;

    /// <summary>Fills an empty scene.</summary>
    public abstract void Make(Scene scene);
}
