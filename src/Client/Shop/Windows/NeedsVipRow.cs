using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// Tells that this is for VIPs, and leads to where one becomes one.
public sealed class NeedsVipRow() : InfoRow(Texts.NeedsVip, "", new SmallButton(Texts.GetVip, Look.Premium) { Clicked = static () => Host.Current.Get<Wallet>().GetVip?.Invoke() });
