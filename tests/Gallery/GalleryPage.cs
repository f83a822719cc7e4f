namespace Duskroll.Gallery;

/// <summary>Something that can be looked at alone: a window, a model, an effect. Every class that derives from this is listed; it
/// needs no registration.</summary>
public abstract class GalleryPage
{
    /// <summary>What it is opened by, a slash between group and thing: "widgets/buttons".</summary>
    public abstract string Name { get; }

    /// <summary>Seconds after which a picture shows it best.</summary>
    public virtual float ShotAfter => 0.5f;

    /// <summary>The class of the window that it shows. Windows that no page shows have one by themselves.</summary>
    public virtual Type? Window => null;

    /// <summary>Fills an empty scene.</summary>
    public abstract void Make(Scene scene);
}
