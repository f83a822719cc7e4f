namespace Duskroll.Ui.Widgets;

/// Something to be won, as players see it: its picture, how much of it, and what it is called.
public record Reward(Picture Picture, string Amount = "", string Name = "");
