namespace Duskroll.Engine.Interface;

/// <summary>The way in which an image that shows only a part of itself fills up.</summary>
public enum ImageFill { ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise }
