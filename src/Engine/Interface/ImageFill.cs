namespace Duskroll.Engine.Interface;

/// The way in which an image that shows only a part of itself fills up.
public enum ImageFill { ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise }
