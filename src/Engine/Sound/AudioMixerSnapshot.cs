namespace Duskroll.Engine.Sound;

/// <summary>Volumes of a mixer's groups, by name. Groups that aren't listed have full volume.</summary>
public sealed record AudioMixerSnapshot(string Name, IReadOnlyDictionary<string, float> Volumes);
