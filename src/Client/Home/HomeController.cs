namespace Duskroll.Home;

/// Works behind the home screen for a subsystem, as long as the menus are open. Home makes one of each class by itself.
public abstract class HomeController : Component
{
    /// The player sees the home screen: he has started the game, or comes back from a battle or another screen.
    public virtual void OnGarageHomeShown()
    {
    }
}
