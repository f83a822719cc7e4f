namespace Duskroll.Engine.Sound;

/// <summary>Volumes for the groups of a mixer, by name. Groups that it doesn't name are at full volume.</summary>
public sealed record AudioMixerSnapshot(string Name, IReadOnlyDictionary<string, float> Volumes);
