namespace Duskroll.Engine.Platform;

/// What the device's way to the internet is.
public enum Reachability { None, Carrier, LocalNetwork }
