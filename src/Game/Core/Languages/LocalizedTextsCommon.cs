namespace Duskroll.Core.Languages;

/// Texts that windows of several parts of the game share.
public sealed partial class LocalizedTextsCommon
{
    public AttrLocalizationKeys AttrKeys { get; } = new("Title");

    public AttrLocalizationKeys AttrKeysLower { get; } = new("Lower");

    /// The names of the attributes in one of two letter cases.
    public sealed class AttrLocalizationKeys(string letterCase)
    {
        public LocalizationKey Attack { get; } = new($"common.attack{letterCase}");

        public LocalizationKey Firespeed { get; } = new($"common.fireSpeed{letterCase}");

        public LocalizationKey Armor { get; } = new($"common.armor{letterCase}");

        public LocalizationKey Movement { get; } = new($"common.movement{letterCase}");

        public string Get(UIAttrType attrType) => attrType switch
        {
            UIAttrType.Armor => Armor.GetLocalized(),
            UIAttrType.Attack => Attack.GetLocalized(),
            UIAttrType.FireSpeed => Firespeed.GetLocalized(),
            UIAttrType.Movement => Movement.GetLocalized(),
            _ => "",
        };
    }
}
