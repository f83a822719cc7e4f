using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Says that something requires VIP, with a link to its purchase.</summary>
public sealed class NeedsVipRow() : InfoRow(
    Texts.NeedsVip, "", new SmallButton(Texts.GetVip, Look.Premium) { Clicked = static () => Host.Current.Get<Wallet>().GetVip?.Invoke() });
