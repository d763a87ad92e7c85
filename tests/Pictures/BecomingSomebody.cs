/*
 * Walks through the creation of a role for a man and then a woman, and keeps eight pictures of
 * each. Take drives the screens with events and clicks: first the face, then the clothes, then the
 * confirmation with name and photo. Open, Choose and Close change the screens, while Keep lets a
 * second pass and adds a picture to the list, so the order of the calls is the order on the sheet.
 * Build must run first, since it sets the content folder.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace PicturesTests;

/// <summary>All screens for the creation of a role, with the role behind them: a man in the upper half, a woman in the lower one.</summary>
public class BecomingSomebody : PictureTest
{
    readonly List<Picture> pictures = [];
    string content = "";

    protected override void Build()
    {
        content = BuildContent();
        Camera.Object.Destroy();
    }

    protected override Picture Take()
    {
        var stage = MadeRole.Open(content, Gender.Male);
        foreach (var gender in new[] { Gender.Male, Gender.Female })
        {
            Rand.SetSeed(4 + (int)gender); // The same clothes in every run, however long the screens before took to open.
            stage.SetGender(gender, null);
            stage.StandBefore(stage.Scheduler.faceCreateVirtualCamera);
            var panel = Open();
            panel.ShowRandomCreateFaceUI();
            Keep();
            EventManager.SendEvent(WardrobeEvents.RoleCreatePressCustomLook);
            Keep();
            EventManager.SendEvent(WardrobeEvents.RoleCreatePressNext);
            Keep();
            Choose(panel, 2, gender == Gender.Male ? 5 : 2);
            Keep();
            EventManager.SendEvent(WardrobeEvents.RoleCreatePressNext);
            Keep();
            Close();
            var photo = stage.TakePhoto();
            // The photo is started after the panel has closed, and must be finished before its
            // Result is handed to the confirmation.
            TestGround.WaitFor(photo);

            stage.StandBefore(stage.Scheduler.clothesCreateVirtualCamera);
            panel = Open();
            panel.ShowRandomDressUpUI();
            Keep();
            EventManager.SendEvent(WardrobeEvents.RoleCreatePressCustomLook);
            Keep();
            Close();
            var opening = UIManager.Open<RoleInformationConfirmPanel>();
            TestGround.WaitFor(opening);
            stage.Player.SetName("Robin");
            opening.Result!.SetRoleInfo(stage.Player, photo.Result);
            MadeRole.Run(1.2f);
            Keep();
            MadeRole.Run(3);
        }
        return Sheet.Of(pictures, 4);

        RoleCreatePanel Open()
        {
            var opening = UIManager.Open<RoleCreatePanel>();
            TestGround.WaitFor(opening);
            opening.Result!.SetModel(stage.Player);
            return opening.Result;
        }
    }

    /// <summary>Opens another tab and chooses a slot below it.</summary>
    static void Choose(RoleCreatePanel panel, int tab, int slot)
    {
        // Buttons are found by name and counted from 0 in the order of the tree; a missing one
        // throws. The slots are looked up after 0.6 s, when the new tab has had time to fill them.
        panel.RootElement!.Walk().OfType<MButton>().Where(static button => button.Name == "btn-clothingNav").ElementAt(tab).onClick!();
        MadeRole.Run(0.6f);
        panel.RootElement.Walk().OfType<MButton>().Where(static button => button.Name == "btn-nav").ElementAt(slot).onClick!();
    }

    void Keep()
    {
        MadeRole.Run(1);
        pictures.Add(Graphics.Read().Resized(640, 360));
    }

    static void Close()
    {
        UIManager.Close(PanelEnum.RoleCreate).Forget();
        MadeRole.Run(0.3f);
    }
}
