using Engine.Interface;
using Veyra.Framework.UI;

namespace PicturesTests;

public class LoadingScreen : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var loading = Place("Loading/Loading");
        Find<MProgressBar>(loading, "prob-loading").SetValue(0.68f);
        Find<MLabelPro>(loading, "txtpro-value").value = "68%";
        Find<MLabelPro>(loading, "txtpro-hint").value = "按住 F 可以打开后备箱。被撞坏的车门会掉下来。";
    }
}
