namespace Duskroll.Engine.Animation;

/// <summary>Plays clips by name, one at a time.</summary>
public sealed class AnimationPlayer : Animated
{
    private AnimationClip? _clip;
    private float _time;

    public List<AnimationClip> Clips { get; } = [];

    public float Speed { get; set; } = 1;

    /// <summary>Whether the first clip plays each time the component is enabled.</summary>
    public bool PlaysWhenEnabled { get; set; }

    public bool IsPlaying => _clip != null && (_clip.Loops || _time < _clip.Length);

    /// <summary>Plays a clip from its start; false when no clip has this name.</summary>
    public bool Play(string name) => Play(Clips.Find(c => c.Name == name));

    public bool Play(AnimationClip? clip)
    {
        (_clip, _time) = (clip, 0);
        clip?.Apply(0);
        return clip != null;
    }

    public void Stop() => _clip = null;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysWhenEnabled)
            Play(Clips.Count > 0 ? Clips[0] : null);
    }

    internal override void Advance(float seconds)
    {
        if (_clip is not { } clip || !IsPlaying)
            return;
        var from = _time;
        _time += seconds * Speed;
        clip.Apply(_time);
        clip.Call(from, clip.Loops ? _time : MathF.Min(_time, clip.Length));
    }
}
