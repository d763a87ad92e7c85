namespace Engine.Assets;

public enum AssetStatus
{
    /// <summary>The handle has been released.</summary>
    None,
    Processing,
    Succeed,
    Failed,
}
