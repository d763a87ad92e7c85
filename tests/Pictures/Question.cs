using Veyra.Framework.UI;

namespace PicturesTests;

/// The pop-up that asks before something can't be undone.
public class Question : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var popUp = Place("PopUp/PopUp");
        var question = Place("PopUp/PopUpDefaultWidget", popUp, "gp-content");
        Find<MLabel>(question, "txt-title").Text = "离开城市？";
        Find<MLabel>(question, "txt-message").Text = "没有停好的车会被拖走。Cars that are not parked will be towed.";
    }
}
