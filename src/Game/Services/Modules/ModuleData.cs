using Duskroll.Engine.Serialization;

namespace Duskroll.Services.Modules;

/// <summary>The settings of a service module: a file of its class's name in the content's folder "settings".</summary>
public abstract class ModuleData
{
    /// <summary>The part of it that the server could set.</summary>
    public virtual object? ConfigObject => null;

    /// <summary>This run's settings of a module, or none when there is no such file.</summary>
    public static T? Load<T>() where T : ModuleData, new() => Host.Current.Get<Loaded<T>>().Data;

    private sealed class Loaded<T> where T : ModuleData, new()
    {
        public T? Data { get; } = Read();

        private static T? Read()
        {
            if (ContentFolder.Find("settings") is not { } folder
                || Path.Combine(folder, $"{typeof(T).Name}.json") is var path && !File.Exists(path))
                return null;
            try
            {
                return Json.Read<T>(File.ReadAllText(path));
            }
            catch (Exception e) when (e is System.Text.Json.JsonException or IOException or UnauthorizedAccessException)
            {
                Log.Error($"The settings {typeof(T).Name} can't be read: {e.Message}");
                return null;
            }
        }
    }
}
