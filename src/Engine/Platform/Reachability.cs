namespace Duskroll.Engine.Platform;

/// <summary>What the device's way to the internet is.</summary>
public enum Reachability { None, Carrier, LocalNetwork }
