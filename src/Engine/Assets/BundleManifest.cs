namespace Duskroll.Engine.Assets;

/// <summary>The description that a bundle contains of itself.</summary>
#pragma warning disable IDE1006 // the names that stand in the file
public sealed class BundleManifest
{
    public string name = "";

    /// <summary>Templates and scenes, defined in code, that become available with the bundle.</summary>
    public List<string> templates = [], scenes = [];
}
