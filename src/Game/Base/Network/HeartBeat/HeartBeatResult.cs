namespace Veyra.Base.Network;

/// <summary>A measured round trip to the server. <paramref name="GetResRTT"/> is in milliseconds.</summary>
public readonly record struct HeartBeatResult(int index, int GetResRTT);
