namespace Duskroll.Data;

/// A token that tanks are paid with.
[RecordFolder("tokens")]
public sealed class TankTokenData : TokenData;
