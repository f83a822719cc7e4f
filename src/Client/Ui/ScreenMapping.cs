namespace Duskroll.Ui;

/// <summary>What the menus open first for a start request, and how many seconds after they were loaded.</summary>
public sealed record ScreenMapping(App.MenusScreen Key, UIScreen? Screen = null, Window? Window = null, float Delay = 0);
