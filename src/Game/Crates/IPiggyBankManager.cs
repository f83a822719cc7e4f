namespace Duskroll.Crates;

/// The piggy bank that battles and upgrades fill.
public interface IPiggyBankManager
{
    void BattleDeposit(DateTime now);

    void UpgradeDeposit(DateTime now);

    /// What the server has to agree to before the bank is sold.
    IReadOnlyDictionary<string, object> GetAckRequestData() => new Dictionary<string, object>();
}
