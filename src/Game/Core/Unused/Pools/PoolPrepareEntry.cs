namespace Duskroll.Core.Unused.Pools;

/// <summary>How many copies of a template a pool makes ahead of need.</summary>
public readonly record struct PoolPrepareEntry(Template Template, int Count);
