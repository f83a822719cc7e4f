namespace Duskroll.Core.Unused.Pools;

/// <summary>Number of objects of a template that a pool creates in advance.</summary>
public readonly record struct PoolPrepareEntry(Template Template, int Count);
