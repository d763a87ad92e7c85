/*
 * Adds nothing to ShopMode but a distinct type.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public sealed class ConvenienceStoreMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
