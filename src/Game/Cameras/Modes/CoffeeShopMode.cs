/*
 * Takes its whole behaviour from ShopMode, with ShopCameraConfig as settings.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public sealed class CoffeeShopMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
