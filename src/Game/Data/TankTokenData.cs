namespace Duskroll.Data;

/// <summary>A token for buying tanks.</summary>
[RecordFolder("tokens")]
public sealed class TankTokenData : TokenData;
