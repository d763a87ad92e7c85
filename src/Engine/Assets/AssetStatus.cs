namespace Engine.Assets;

public enum AssetStatus
{
    /// Released.
    None,
    Processing,
    Succeed,
    Failed,
}
