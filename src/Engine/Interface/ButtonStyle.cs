namespace Duskroll.Engine.Interface;

/// <summary>A button's shape and the colour of what is written on it.</summary>
public sealed record ButtonStyle(PanelStyle Panel, Color Text);
