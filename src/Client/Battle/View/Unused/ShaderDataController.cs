/*
 * Writes a fixed list of named numbers to a material in list order whenever the component is
 * enabled, so the last entry wins if a name occurs twice.
 */
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Sets material properties each time it is enabled.</summary>
public sealed class ShaderDataController(Material material, params IReadOnlyList<ShaderDataController.MaterialKV> materialKVs) : Component
{
    protected override void OnEnabled()
    {
        foreach (var (name, value) in materialKVs)
        {
            if (name.Length > 0)
                material.SetFloat(name, value);
        }
    }

    public readonly record struct MaterialKV(string Name, float Value);
}
