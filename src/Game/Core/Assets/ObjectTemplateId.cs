/*
 * Binds the generic asset id to object templates and adds nothing but its constructors.
 */
namespace Duskroll.Core.Assets;

/// <summary>Identifies an object template.</summary>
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
