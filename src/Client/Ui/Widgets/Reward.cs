namespace Duskroll.Ui.Widgets;

/// <summary>A reward as it is displayed: picture, amount and name.</summary>
public record Reward(Picture Picture, string Amount = "", string Name = "");
