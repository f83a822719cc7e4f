namespace Duskroll.Core;

/// <summary>The menus' root, in a newly loaded scene.</summary>
public interface IMenus
{
    /// <summary>The screen to show first.</summary>
    App.MenusScreen AwakeScreen { get; set; }
}
