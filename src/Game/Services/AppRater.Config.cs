using Duskroll.Engine.Platform;

namespace Duskroll.Services;

public sealed partial class AppRater
{
    public sealed class Config
    {
        private const string AnySystem = "*";

        public bool Enabled = true;

        /// <summary>Asks more urgently.</summary>
        public bool HardMessage;

        /// <summary>Store pages by a part of the system's name.</summary>
        public Dictionary<string, string>? Url;

        /// <summary>With the pages that the server has told of.</summary>
        public static Config Default => new() { Url = AppleStoreUrl.Length > 0
            ? new() { ["IPhone"] = AppleStoreUrl, [AnySystem] = GooglePlayUrl }
            : new() { [AnySystem] = GooglePlayUrl } };

        /// <summary>The page for this device, if there is one.</summary>
        public string? GetOSUrl()
        {
            foreach (var (system, url) in Url ?? [])
            {
                if (Device.Platform.Contains(system, StringComparison.Ordinal))
                    return url;
            }
            return Url?.GetValueOrDefault(AnySystem);
        }
    }
}
