namespace Duskroll.Ui;

/// What the menus open first for a start request, and how many seconds after they were loaded.
public sealed record ScreenMapping(App.MenusScreen Key, UIScreen? Screen = null, Window? Window = null, float Delay = 0);
