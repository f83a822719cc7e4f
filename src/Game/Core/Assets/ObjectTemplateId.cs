namespace Duskroll.Core.Assets;

/// Names an object template.
public sealed class ObjectTemplateId : AssetId<Template>
{
    public ObjectTemplateId()
    {
    }

    public ObjectTemplateId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
