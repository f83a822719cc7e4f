namespace Duskroll.Engine.Assets;

/// <summary>What a bundle tells about itself.</summary>
#pragma warning disable IDE1006 // the names that stand in the file
public sealed class BundleManifest
{
    public string name = "";

    /// <summary>The templates and scenes, made by code, that come with the bundle's data.</summary>
    public List<string> templates = [], scenes = [];
}
