/*
 * Picks an AI controller for a tank and wires it up through Bind. Online bots get a controller by
 * game mode and a difficulty from a random draw raised to an exponent: a draw of 0.7 is Hard at
 * exponent 1, but at 3 it becomes 0.343 and thus Medium. Offline bots skip the draw.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

/// <summary>Adds AI controllers to tanks.</summary>
public static class BotFactory
{
    /// <summary>A higher exponent makes easy bots more likely.</summary>
    public static AIController.DifficultyLevel GetBotDifficulty(float exp) => MathF.Pow(Host.Current.Random.Value, exp) switch
    {
        > 0.4f => AIController.DifficultyLevel.Hard,
        > 0.1f => AIController.DifficultyLevel.Medium,
        _ => AIController.DifficultyLevel.Easy,
    };

    /// <summary>For online matches.</summary>
    public static AIController AddBot(TankController tank, GameMode mode, float exp, BotChatHandler chat) => Bind(mode switch
    {
        GameMode.CaptureTheFlag => new AIControllerCTF(),
        GameMode.Conquest => new AIControllerConquest(),
        _ => new AIController(),
    }, tank, GetBotDifficulty(exp), chat);

    /// <summary>For offline matches; these bots adapt to the player's skill.</summary>
    public static AIControllerClient AddOfflineBot(TankController tank) =>
        Bind(new AIControllerClient(), tank, AIController.DifficultyLevel.Dummy, NullBotChatHandler.Instance);

    /// <summary>
    /// Generic so that the offline caller gets its AIControllerClient back without a cast.
    /// </summary>
    private static T Bind<T>(T controller, TankController tank, AIController.DifficultyLevel difficulty, BotChatHandler chat)
        where T : AIController
    {
        // Difficulty and chat handler are set last, so code run by these first two calls still
        // sees their initial values.
        tank.Object.Add(controller);
        controller.RegisterControlable(tank);
        controller.Difficulty = difficulty;
        controller.BotChatHandler = chat;
        return controller;
    }
}
