namespace Duskroll.Engine.Interface;

/// <summary>A button's background and text colour.</summary>
public sealed record ButtonStyle(PanelStyle Panel, Color Text);
