namespace Duskroll.Ui;

/// <summary>The screen or window for a start request, with the delay in seconds after loading the menus.</summary>
public sealed record ScreenMapping(App.MenusScreen Key, UIScreen? Screen = null, Window? Window = null, float Delay = 0);
