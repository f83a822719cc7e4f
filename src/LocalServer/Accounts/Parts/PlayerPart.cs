using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Base of activities with rules and a part of the account of their own. They pay and charge through the player.</summary>
public abstract class PlayerPart(Player player)
{
    protected Player Player { get; } = player;

    protected AccountServer Server => Player.Server;

    protected Account Account => Player.Account;

    protected UserProfile User => Player.User;

    protected GameData Data => Player.Data;

    protected DateTime Now => Player.Now;

    protected Activity Activities => Player.Activities;

    /// <summary>Values of the configuration.</summary>
    protected Metagame Config => Server.Configuration.Values;
}
