/*
 * Holds one skill, which Records loads from skills.json or from a file directly in the folder
 * skills. RecordReader fills the private fields by name, and the properties expose them for
 * reading. The text properties go back to their keys on each access instead of storing the text.
 * Overwrite lets an override change the skill after loading.
 */
namespace Duskroll.Data;

/// <summary>A tank's passive ability, from its tech tree or a special ammo. Each kind of skill uses some of the parameters.</summary>
[RecordFolder("skills")]
public sealed partial class SkillData : DataRecord, IUniquelyIdentified, IThumbnail, ITitled, IOverridable
{
    /// <summary>
    /// DescriptionBullets drops empty entries, so two line breaks in a row don't make an empty
    /// bullet.
    /// </summary>
    public static readonly char[] DESCRIPTION_BULLETS_SEPARATOR = ['\n'];

    /// <summary>
    /// The JSON must set this: Records reports a skill whose id is empty or already belongs to
    /// another skill.
    /// </summary>
    private UniqueId _uniqueId;
    private Picture? _thumbnail;
    private Picture? _thumbnailTransparent;
    private LocalizationKey? _title;
    private LocalizationKey? _description;
    private LocalizationKey? _loreDescription;
    private LocalizationKey? _textile;
    private List<Template> _prefabs = [];
    /// <summary>
    /// This group and those below are created here so that they exist even when the JSON leaves
    /// them out. A JSON object changes only the members it names.
    /// </summary>
    private ModifierData _modifiers = new();
    private FloatRange _energyRange = FloatRange.Normal;
    private ChargeData _charge = new();
    private HitData _hit = new();
    private ProtectionData _protection = new();
    private LifeSavingData _lifeSaving = new();
    private RegenerationData _regeneration = new();
    private DPSBalanceData _DPSBalance = new();
    private SpecialAmmoData _specialAmmo = new();
    /// <summary>
    /// The JSON lists cards by name or id, or describes them in place as objects whose "class"
    /// gives the card's type. A name that isn't found is a fault, and its card is left out.
    /// </summary>
    private List<PowerUpCardData> _powerUps = [];
    private ModifierData.Cd _cd = new();

    public UniqueId UniqueId
    {
        get => _uniqueId;
        set => _uniqueId = value;
    }

    public Picture? Thumbnail => _thumbnail;

    public Picture? ThumbnailTransparent => _thumbnailTransparent;

    public string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    public string Description => TextOf(_description);

    /// <summary>The description, split into lines.</summary>
    public string[] DescriptionBullets => Description.Split(DESCRIPTION_BULLETS_SEPARATOR, StringSplitOptions.RemoveEmptyEntries);

    public string LoreDescription => TextOf(_loreDescription);

    public string Textile => TextOf(_textile);

    /// <summary>Objects that are attached to the tank.</summary>
    public IReadOnlyList<Template> Prefabs => _prefabs;

    public ModifierData Modifiers => _modifiers;

    /// <summary>Range of the tank's health, as a fraction, in which the skill is active.</summary>
    public FloatRange EnergyRange => _energyRange;

    public ChargeData Charge => _charge;

    public HitData Hit => _hit;

    public ProtectionData Protection => _protection;

    public LifeSavingData LifeSaving => _lifeSaving;

    public RegenerationData Regeneration => _regeneration;

    public DPSBalanceData DPSBalance => _DPSBalance;

    public SpecialAmmoData SpecialAmmo => _specialAmmo;

    public IReadOnlyList<PowerUpCardData> PowerUps => _powerUps;

    public ModifierData.Cd cdTime => _cd;

    public void Overwrite(SimpleJsonOverride content) => WriteOver(content);

    /// <summary>
    /// This text appears in the warnings of Records.Overwrite when an override of this skill fails.
    /// </summary>
    public override string ToString() =>
        $"[SkillData: Name={Name}, Title={Title}, Description={Description}, DescriptionBullets={DescriptionBullets}, "
        + $"LoreDescription={LoreDescription}, Textile={Textile}, UniqueId={UniqueId}, Thumbnail={_thumbnail}, Prefabs={_prefabs}, "
        + $"Modifiers={_modifiers}, EnergyRange={_energyRange}, Charge={_charge}, Hit={_hit}, Protection={_protection}, "
        + $"LifeSaving={_lifeSaving}, Regeneration={_regeneration}, DPSBalance={_DPSBalance}, SpecialAmmo={_specialAmmo}, "
        + $"PowerUps={_powerUps}]";
}
