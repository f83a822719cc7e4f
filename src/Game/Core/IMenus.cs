namespace Duskroll.Core;

/// <summary>The menus' screens, in a scene that has just been loaded.</summary>
public interface IMenus
{
    /// <summary>What they show first.</summary>
    App.MenusScreen AwakeScreen { get; set; }
}
