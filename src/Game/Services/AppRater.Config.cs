using Duskroll.Engine.Platform;

namespace Duskroll.Services;

public sealed partial class AppRater
{
    public sealed class Config
    {
        private const string AnySystem = "*";

        public bool Enabled = true;

        /// <summary>True to ask with the more urgent text.</summary>
        public bool HardMessage;

        /// <summary>Store pages by platform name. A part of the name is enough.</summary>
        public Dictionary<string, string>? Url;

        /// <summary>Uses the store pages that the server has sent.</summary>
        public static Config Default => new()
        {
            Url = AppleStoreUrl.Length > 0
                ? new() { ["IPhone"] = AppleStoreUrl, [AnySystem] = GooglePlayUrl }
                : new() { [AnySystem] = GooglePlayUrl },
        };

        /// <summary>Returns the store page for this device; null when there is none.</summary>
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
