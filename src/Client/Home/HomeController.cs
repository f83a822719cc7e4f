namespace Duskroll.Home;

/// <summary>Works behind the home screen for a subsystem, as long as the menus are open. Home makes one of each class by itself.</summary>
public abstract class HomeController : Component
{
    /// <summary>The player sees the home screen: he has started the game, or comes back from a battle or another screen.</summary>
    public virtual void OnGarageHomeShown()
    {
    }
}
