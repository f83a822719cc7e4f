namespace Duskroll.Core.Languages;

/// <summary>Texts that several subsystems share.</summary>
public sealed partial class LocalizedTextsCommon
{
    public AttrLocalizationKeys AttrKeys { get; } =
        new(Texts.AttackTitle, Texts.FireSpeedTitle, Texts.ArmorTitle, Texts.MovementTitle);

    public AttrLocalizationKeys AttrKeysLower { get; } =
        new(Texts.AttackLower, Texts.FireSpeedLower, Texts.ArmorLower, Texts.MovementLower);

    public ProccessingLocalizationKeys ProccessingKeys { get; } = new();

    public ClanTypesLocalizationKeys ClanTypesKeys { get; } = new();

    public LocalizationKey PurchaseConfirmationTitle { get; } = Texts.PurchaseTitle;

    public LocalizationKey PurchaseNamedTitle { get; } = Texts.PurchaseNamed;

    public LocalizationKey PurchaseConfirmationContent { get; } = Texts.PurchaseContent;

    /// <summary>Returns the name of a clan rank, from 1. Unknown levels get the lowest rank's.</summary>
    public string GetClanMembership(int level) => (level switch
    {
        2 => Texts.Corporal,
        3 => Texts.Sergeant,
        4 => Texts.Officer,
        5 => Texts.Founder,
        _ => Texts.Member,
    }).GetLocalized();

    /// <summary>Returns the localized name of a server region, or its id when there is none.</summary>
    public string GetRegion(string region) => region.ToLowerInvariant() switch
    {
        "europe" => Texts.RegionEurope,
        "america" => Texts.RegionAmerica,
        "asia" => Texts.RegionAsia,
        "local" => Texts.RegionLocal,
        _ => region,
    };

    /// <summary>Texts of the indicator for a running request and its result.</summary>
    public sealed class ProccessingLocalizationKeys
    {
        public LocalizationKey Processing { get; } = Texts.Processing;

        public LocalizationKey Canceled { get; } = Texts.Canceled;

        public LocalizationKey Error { get; } = Texts.Error;

        public LocalizationKey Done { get; } = Texts.Done;

        public LocalizationKey IapFailed { get; } = Texts.IapFailed;
    }

    /// <summary>Texts that say who may join a clan.</summary>
    public sealed class ClanTypesLocalizationKeys
    {
        public string Get(bool allowApplication, bool autoJoin) =>
            (!allowApplication ? Texts.Closed : autoJoin ? Texts.OpenToAnyone : Texts.NeedsPermission).GetLocalized();
    }

    /// <summary>Names of a tank's attributes, in title or lower case.</summary>
    public sealed class AttrLocalizationKeys(
        LocalizationKey attack, LocalizationKey fireSpeed, LocalizationKey armor, LocalizationKey movement)
    {
        public LocalizationKey Attack { get; } = attack;

        public LocalizationKey Firespeed { get; } = fireSpeed;

        public LocalizationKey Armor { get; } = armor;

        public LocalizationKey Movement { get; } = movement;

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
