namespace Duskroll.Core.Languages;

/// <summary>Texts that windows of several parts of the game share.</summary>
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

    /// <summary>The title of a level in a clan, from 1; an unknown level has the lowest one's.</summary>
    public string GetClanMembership(int level) => (level switch
    {
        2 => Texts.Corporal,
        3 => Texts.Sergeant,
        4 => Texts.Officer,
        5 => Texts.Founder,
        _ => Texts.Member,
    }).GetLocalized();

    /// <summary>The name of a server region; the region's own where we have none.</summary>
    public string GetRegion(string region) => region.ToLowerInvariant() switch
    {
        "europe" => Texts.RegionEurope,
        "america" => Texts.RegionAmerica,
        "asia" => Texts.RegionAsia,
        "local" => Texts.RegionLocal,
        _ => region,
    };

    /// <summary>What stands over the screen while the player waits, and how that ended.</summary>
    public sealed class ProccessingLocalizationKeys
    {
        public LocalizationKey Processing { get; } = Texts.Processing;

        public LocalizationKey Canceled { get; } = Texts.Canceled;

        public LocalizationKey Error { get; } = Texts.Error;

        public LocalizationKey Done { get; } = Texts.Done;

        public LocalizationKey IapFailed { get; } = Texts.IapFailed;
    }

    /// <summary>Who may join a clan.</summary>
    public sealed class ClanTypesLocalizationKeys
    {
        public string Get(bool allowApplication, bool autoJoin) =>
            (!allowApplication ? Texts.Closed : autoJoin ? Texts.OpenToAnyone : Texts.NeedsPermission).GetLocalized();
    }

    /// <summary>The names of the attributes in one of two letter cases.</summary>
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
