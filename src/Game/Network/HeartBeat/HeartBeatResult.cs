namespace Veyra.HeartBeatModule;

/// `GetResRTT` in milliseconds.
public readonly record struct HeartBeatResult(int index, int GetResRTT);
