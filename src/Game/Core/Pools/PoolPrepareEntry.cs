namespace Duskroll.Core.Pools;

/// How many copies of a template a pool makes ahead of need.
public readonly record struct PoolPrepareEntry(Template Template, int Count);
