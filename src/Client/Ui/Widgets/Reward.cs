namespace Duskroll.Ui.Widgets;

/// <summary>Something to be won, as players see it: its picture, how much of it, and what it is called.</summary>
public record Reward(Picture Picture, string Amount = "", string Name = "");
