namespace Duskroll.Data;

/// <summary>A token that tanks are paid with.</summary>
[RecordFolder("tokens")]
public sealed class TankTokenData : TokenData;
