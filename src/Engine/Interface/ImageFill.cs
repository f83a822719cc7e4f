namespace Duskroll.Engine.Interface;

/// <summary>Direction in which a partly filled image fills up.</summary>
public enum ImageFill { ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise }
