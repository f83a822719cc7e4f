namespace Duskroll.Engine.Platform;

/// <summary>Kind of the device's internet connection.</summary>
public enum Reachability { None, Carrier, LocalNetwork }
