using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Unused;

/// <summary>Shows the current mesh of a model on a canvas.</summary>
public sealed class UIMeshRenderer : Component
{
    private MeshRenderer? _canvasRenderer;

    /// <summary>The renderer whose mesh and material are copied.</summary>
    public MeshRenderer? SkinedRenderer { get; set; }

    public void SetMesh()
    {
        if (_canvasRenderer == null || SkinedRenderer == null)
            return;
        (_canvasRenderer.Mesh, _canvasRenderer.Material) = (SkinedRenderer.Mesh, SkinedRenderer.Material);
    }

    protected override void OnCreated() => _canvasRenderer = Get<MeshRenderer>();

    protected override void OnEnabled() => SetMesh();

    protected override void OnFrame() => SetMesh();

    protected override void OnDisabled() => _canvasRenderer?.Mesh = null;
}
