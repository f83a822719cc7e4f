namespace Duskroll.Engine.Interface;

/// A button's shape and the colour of what is written on it.
public sealed record ButtonStyle(PanelStyle Panel, Color Text);
