namespace Duskroll.Core;

/// The menus' screens, in a scene that has just been loaded.
public interface IMenus
{
    /// What they show first.
    App.MenusScreen AwakeScreen { get; set; }
}
