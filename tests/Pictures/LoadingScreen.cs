/*
 * Draws the loading layout over the ground with fixed values, setting bar and label separately, so
 * 0.68 and "68%" must be kept in step.
 */
using Engine.Interface;

namespace PicturesTests;

public class LoadingScreen : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var loading = Place("Loading/Loading");
        Find<MProgressBar>(loading, "prob-loading").SetValue(0.68f);
        Find<MLabelPro>(loading, "txtpro-value").value = "68%";
        Find<MLabelPro>(loading, "txtpro-hint").value = "Hold F to open the boot. Doors that were hit too often fall off.";
    }
}
