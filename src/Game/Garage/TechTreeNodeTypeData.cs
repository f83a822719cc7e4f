using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>A type of tech-tree node. Types with a skill are leaves that can be equipped.</summary>
[RecordFolder("tech-tree-nodes")]
public sealed class TechTreeNodeTypeData : DataRecord, IUniquelyIdentified, IThumbnail, ITitled
{
    private UniqueId _uniqueId;
    private SkillData? _skill;
    private Picture? _thumbnail;
    private LocalizationKey? _title;

    public UniqueId UniqueId => _uniqueId;

    public Picture? Thumbnail => _skill == null ? _thumbnail : _skill.Thumbnail;

    public string Title => _skill == null ? TextOf(_title) : _skill.Title;

    public string TitleZhs => _skill == null ? ChineseTextOf(_title) : _skill.TitleZhs;

    public SkillData? Skill => _skill;
}
