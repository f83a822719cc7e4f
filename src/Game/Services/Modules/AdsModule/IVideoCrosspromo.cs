/*
 * Marks video providers that Ads keeps in its cross-promotion list.
 */
namespace Duskroll.Services.Modules.AdsModule;

public interface IVideoCrosspromo : IVideo, ICrosspromo;
