namespace Veyra.Server.Web;

/// What the store says about a player: his account there, and a key that only he has.
sealed record StoreLogin(string? kid, string? mac_key, string? unionid);
