namespace Duskroll.Engine.Drawing;

/// <summary>Registry of everything that can be drawn: enabled renderers, cameras, lights and skies.</summary>
public sealed class Stage
{
    private readonly List<Renderer> _renderers = [];
    private readonly List<Camera> _cameras = [];
    private readonly List<Light> _lights = [];
    private readonly List<Sky> _skies = [];

    public IReadOnlyList<Renderer> Renderers => _renderers;

    /// <summary>In drawing order: later cameras draw over earlier ones.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    /// <summary>The active light: the one enabled last.</summary>
    public Light? Light => _lights.Count > 0 ? _lights[^1] : null;

    /// <summary>The active sky: the one enabled last.</summary>
    public Sky? Sky => _skies.Count > 0 ? _skies[^1] : null;

    internal void Add(Renderer renderer) => _renderers.Add(renderer);

    internal void Remove(Renderer renderer) => _renderers.Remove(renderer);

    internal void Add(Light light) => _lights.Add(light);

    internal void Remove(Light light) => _lights.Remove(light);

    internal void Add(Sky sky) => _skies.Add(sky);

    internal void Remove(Sky sky) => _skies.Remove(sky);

    internal void Add(Camera camera)
    {
        var place = _cameras.FindIndex(c => c.Order > camera.Order);
        _cameras.Insert(place < 0 ? _cameras.Count : place, camera);
    }

    internal void Remove(Camera camera) => _cameras.Remove(camera);
}
