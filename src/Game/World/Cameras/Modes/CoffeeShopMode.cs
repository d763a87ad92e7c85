/*
 * Runs ShopMode with ShopCameraConfig and adds no behaviour of its own.
 */
namespace Veyra.World.Cameras;

public sealed class CoffeeShopMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
