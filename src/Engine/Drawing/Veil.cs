namespace Duskroll.Engine.Drawing;

/// <summary>Whether a thing fades before a camera: never, between it and its subject, or also close to it. Only the part that is in
/// the way fades.</summary>
public enum Veil { None, Between, Close }
