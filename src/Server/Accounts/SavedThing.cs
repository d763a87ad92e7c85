namespace Veyra.Server.Accounts;

/// <summary>A record as it is stored on a shelf.</summary>
sealed record SavedThing(byte[] Bytes, int Format)
{
    /// <summary>Format of earlier servers: a protocol message.</summary>
    internal const int Message = 0;

    /// <summary>First version of the JSON records.</summary>
    internal const int Record = 1;
}
