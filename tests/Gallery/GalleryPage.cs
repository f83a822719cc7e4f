namespace Duskroll.Gallery;

/// Something that can be looked at alone: a window, a model, an effect. Every class that derives from this is listed; it
/// needs no registration.
public abstract class GalleryPage
{
    /// What it is opened by, a slash between group and thing: "widgets/buttons".
    public abstract string Name { get; }

    /// Seconds after which a picture shows it best.
    public virtual float ShotAfter => 0.5f;

    /// The class of the window that it shows. Windows that no page shows have one by themselves.
    public virtual Type? Window => null;

    /// Fills an empty scene.
    public abstract void Make(Scene scene);
}
