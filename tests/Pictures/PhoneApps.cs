/*
 * Opens the phone and then the panels of its apps, and gathers nine moments into one sheet. Take
 * first creates the managers and puts contacts into StoreManager, later also cars, so that the
 * panels have data to show. The local See does the repeated part: it waits for a task, lets 0.6
 * seconds pass and keeps the frame.
 */
using Engine.Input;
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The screens of the phone's apps, one after the other.</summary>
public class PhoneApps : CoursePicture
{
    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(TeamManager.CreateInstance());
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(MuiPhoneMusicTool.CreateInstance());
        TestGround.WaitFor(MuiPhoneTool.CreateInstance());
        var known = new ContactProto();
        foreach (var contact in new[] { 11, 12, 13 })
            known.ContactInfo.Add(new ContactInfoProto { ContactId = contact });
        StoreManager.UserData_Update(new UserDataProto { ContactInfo = known });
        Stage.Run(0.5f);
        RedDotManager.SetMailRedDot(true);
        MuiPhoneTool.Toggle();
        Stage.Pass(1.5f);
        var moments = new List<Picture> { Graphics.Read() };
        var contacts = UIManager.Open<PhoneContactPanel>();
        See(contacts);
        contacts.Result!.RootElement!.Find<MButton>("btn-contact")!.onClick!();
        See(contacts);
        // The number comes in by both ways, three clicks and then two keys: 5, 5, 5, 2, 7 must
        // read "555 27", with a space after the third digit.
        foreach (var key in new[] { "btn-dial", "btn-_5", "btn-_5", "btn-_5" })
            contacts.Result!.RootElement!.Find<MButton>(key)!.onClick!();
        foreach (var key in new[] { Key.Digit2, Key.Digit7 })
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        See(contacts);
        Assert.Equal("555 27", contacts.Result!.RootElement!.Find<MLabel>("txt-number")!.text);
        TestGround.WaitFor(UIManager.Close(PanelEnum.PhoneContact));
        See(UIManager.Open<PhoneMusicPanel>());
        TestGround.WaitFor(UIManager.Close(PanelEnum.PhoneMusic));
        // One of the two cars is dead, the other not, and both are in the store before ShowCars is
        // called.
        var garage = StoreManager.Garage.Data.Garages[1] = new GarageData(1, 1);
        garage.Spaces[1] = new PersonalVehicleInfo { UniqueId = 1, BaseInfo = new VehicleBaseInfo { VehicleBaseId = 2 } };
        garage.Spaces[2] = new PersonalVehicleInfo { UniqueId = 2, IsDead = true, BaseInfo = new VehicleBaseInfo { VehicleBaseId = 5 } };
        var cars = UIManager.Open<AppMyCarDisplayPanel>();
        TestGround.WaitFor(cars);
        cars.Result!.ShowCars();
        See(cars);
        See(PhonePopUpDefaultPanel.Ask(Phrase.Of("是否要将 {0} 运送到附近？", "Comet Pea"), static () => { }));
        TestGround.WaitFor(UIManager.Close(PanelEnum.PhonePopUpDefault));
        TestGround.WaitFor(UIManager.Close(PanelEnum.AppMyCarDisplay));
        var call = UIManager.Open<PhoneDailingPanel>();
        // Reading Result of an unfinished task would block this thread, so the panel is awaited
        // before its method is called. Contact 12 is one of the three stored above.
        TestGround.WaitFor(call);
        call.Result!.SetDailingType(PhoneDailingType.CallContact, 12);
        See(call);
        TestGround.WaitFor(UIManager.Open<AppBankPanel>());
        Stage.Pass(1);
        moments.Add(Graphics.Read());
        return Sheet.Of(moments, 3);

        // Takes a plain Task, so panels of different types fit. A finished task may be passed
        // again, as with contacts, to keep a further state of the same panel.
        void See(Task opening)
        {
            TestGround.WaitFor(opening);
            Stage.Pass(0.6f);
            moments.Add(Graphics.Read());
        }
    }
}
