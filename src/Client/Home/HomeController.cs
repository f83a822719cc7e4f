namespace Duskroll.Home;

/// <summary>A subsystem's background component in the menus. The home screen creates one instance of each subclass.</summary>
public abstract class HomeController : Component
{
    /// <summary>Called whenever the home screen appears.</summary>
    public virtual void OnGarageHomeShown()
    {
    }
}
