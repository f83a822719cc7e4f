/*
 * Carries a mission's reward from the metagame record, read by GenerateMissionRewardFromMetajson,
 * to the Email.Annex that ToBundle builds.
 */
using Duskroll.Players.Records;

namespace Duskroll.Career;

public sealed class MissionReward
{
    private int _softCurrency;
    private int _hardCurrency;
    private int _energy;
    private int _score;
    private int _globalTechPoints;
    private int _vipPoints;
    private int _storePoints;
    /// <summary>
    /// Starts empty and not null, so that ToBundle also works for a reward built without a record.
    /// </summary>
    private List<ChestRewards.SpecialPrizes.Token> _tokens = [];

    public int SoftCurrency => _softCurrency;

    public int HardCurrency => _hardCurrency;

    public int Energy => _energy;

    public int Score => _score;

    public int GlobalTechPoints => _globalTechPoints;

    public int VipPoints => _vipPoints;

    public int StorePoints => _storePoints;

    public List<ChestRewards.SpecialPrizes.Token> Tokens => _tokens;

    /// <summary>
    /// Copies the tokens into new objects, so changes to the bundle don't reach this reward.
    /// StorePoints isn't part of the bundle.
    /// </summary>
    public Email.Annex ToBundle() => new()
    {
        softCurrency = _softCurrency, hardCurrency = _hardCurrency, energy = _energy, score = _score, techTreePoints = _globalTechPoints,
        vipPoints = _vipPoints, tokens = [.. _tokens.Select(static token => new TokenReward { id = token.id, amount = token.amount })],
    };

    /// <summary>
    /// A record without tokens gives an empty list; otherwise the list is shared with the record,
    /// not copied.
    /// </summary>
    public static MissionReward GenerateMissionRewardFromMetajson(Metagame.MissionReward record) => new()
    {
        _softCurrency = record.softCurrency,
        _hardCurrency = record.hardCurrency,
        _energy = record.energy,
        _score = record.score,
        _globalTechPoints = record.globalTechPoints,
        _vipPoints = record.vipPoints,
        _storePoints = record.storePoints,
        _tokens = record.tokens ?? [],
    };
}
