/*
 * Takes all its behaviour from ShopMode, set up with ShopCameraConfig.
 */
namespace Veyra.World.Cameras;

public sealed class ConvenienceStoreMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
