namespace Veyra.Base.Network;

/// `GetResRTT` in milliseconds.
public readonly record struct HeartBeatResult(int index, int GetResRTT);
