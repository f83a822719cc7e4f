namespace Duskroll.Engine.Assets;

/// What a bundle tells about itself.
#pragma warning disable IDE1006 // the names that stand in the file
public sealed class BundleManifest
{
    public string name = "";

    /// The templates and scenes, made by code, that come with the bundle's data.
    public List<string> templates = [], scenes = [];
}
