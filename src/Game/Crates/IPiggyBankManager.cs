namespace Duskroll.Crates;

/// The piggy bank that battles and upgrades fill.
public interface IPiggyBankManager
{
    void BattleDeposit(DateTime now);

    void UpgradeDeposit(DateTime now);
}
