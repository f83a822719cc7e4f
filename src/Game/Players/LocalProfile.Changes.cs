/*
 * Describes rewards as small read-only values that carry amounts but don't touch the profile
 * themselves. LocalProfile.ApplyChange tests a value against each interface that extends
 * IProfileChange, so one type may implement several and have each part applied. The structs are
 * plain carriers for a single kind.
 */
using System.Globalization;
using Duskroll.Garage;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>Base of all changes that <see cref="Gains.ApplyChange"/> supports.</summary>
    public interface IProfileChange;

    /// <summary>
    /// Amounts before activity rates: ApplyCurrencyChange passes them through Store.CurrentRates,
    /// so the profile may receive more than is named here.
    /// </summary>
    public interface ICurrencyChange : IProfileChange
    {
        int SoftCurrency { get; }

        int HardCurrency { get; }
    }

    public interface IEnergyChange : IProfileChange
    {
        /// <summary>Refills the energy before <see cref="Energy"/> is added.</summary>
        bool MaxOut { get; }

        int Energy { get; }
    }

    /// <summary>
    /// The duration is added to the end of running VIP time, or to the server's time once it has
    /// lapsed: one hour on top of two leaves three.
    /// </summary>
    public interface IVipChange : IProfileChange
    {
        TimeSpan Duration { get; }
    }

    public interface IVipPointsChange : IProfileChange
    {
        int VipPoints { get; }
    }

    public interface IScoreChange : IProfileChange
    {
        int Score { get; }
    }

    public interface ITechPointsChange : IProfileChange
    {
        int TechPoints { get; }
    }

    /// <summary>
    /// Unlike VIP time, this replaces what is left: one hour applied while two remain leaves one.
    /// </summary>
    public interface IFreeEnergyChange : IProfileChange
    {
        TimeSpan Duration { get; }
    }

    public interface IMilitaryChange : IProfileChange
    {
        int MilitaryToken { get; }
    }

    /// <summary>Adds one nickname change.</summary>
    public interface INicknameChange : IProfileChange;

    /// <summary>Upgrades the parts of an owned tank.</summary>
    public interface ITankUpgradeChange
    {
        /// <summary>
        /// The interface doesn't extend IProfileChange, and ApplyChange has no branch for it, so an
        /// upgrade has to be applied separately.
        /// </summary>
        TankUpgradeFactoryData Data { get; }
    }

    /// <summary>A source of profile changes.</summary>
    public interface IRewards
    {
        /// <summary>
        /// Order can matter, as ApplyChanges applies the values in sequence: of two free energy
        /// changes, the later one decides the ending date.
        /// </summary>
        IEnumerable<IProfileChange> Rewards { get; }
    }

    public readonly struct CurrencyChange(int softCurrency, int hardCurrency) : ICurrencyChange
    {
        private readonly int _softCurrency = softCurrency;
        private readonly int _hardCurrency = hardCurrency;

        public int SoftCurrency => _softCurrency;

        public int HardCurrency => _hardCurrency;

        public override string ToString() => Text($"{nameof(CurrencyChange)} [SoftCurrency={SoftCurrency}, HardCurrency={HardCurrency}]");
    }

    /// <summary>
    /// With maxOut set, energy comes on top of the refill; zero makes it a plain refill.
    /// </summary>
    public readonly struct EnergyChange(bool maxOut, int energy) : IEnergyChange
    {
        private readonly bool _maxOut = maxOut;
        private readonly int _energy = energy;

        public bool MaxOut => _maxOut;

        public int Energy => _energy;

        public override string ToString() => Text($"{nameof(EnergyChange)} [MaxOut={MaxOut}, Energy={Energy}]");
    }

    public readonly struct VipChange(TimeSpan duration) : IVipChange
    {
        private readonly TimeSpan _duration = duration;

        public TimeSpan Duration => _duration;

        public override string ToString() => Text($"{nameof(VipChange)} [Duration={Duration}]");
    }

    public readonly struct FreeEnergyChange(TimeSpan duration) : IFreeEnergyChange
    {
        private readonly TimeSpan _duration = duration;

        public TimeSpan Duration => _duration;

        public override string ToString() => Text($"{nameof(FreeEnergyChange)} [Duration={Duration}]");
    }

    public readonly struct VipPointsChange(int vipPoints) : IVipPointsChange
    {
        private readonly int _vipPoints = vipPoints;

        public int VipPoints => _vipPoints;
    }

    public readonly struct ScoreChange(int score) : IScoreChange
    {
        private readonly int _score = score;

        public int Score => _score;
    }

    public readonly struct TechPointsChange(int techPoints) : ITechPointsChange
    {
        private readonly int _techPoints = techPoints;

        public int TechPoints => _techPoints;
    }

    /// <summary>
    /// The amount isn't part of INicknameChange and shows only here and in the text: applying a
    /// value with amount 3 still adds one change.
    /// </summary>
    public readonly struct NicknameChange(int amount) : INicknameChange
    {
        private readonly int _amount = amount;

        public int Amount => _amount;

        public override string ToString() => Text($"{nameof(NicknameChange)} [Amount={Amount}]");
    }

    /// <summary>
    /// Taking a FormattableString delays the formatting of the interpolated text until the
    /// invariant culture is given. A string parameter would have it formatted with the current
    /// culture before the call.
    /// </summary>
    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
