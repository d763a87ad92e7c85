using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// Screens of the phone, one after the other.
public class PhoneApps : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(TeamManager.CreateInstance());
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(MuiPhoneMusicTool.CreateInstance());
        TestGround.WaitFor(MuiPhoneTool.CreateInstance());
        StoreManager.UserData_Update(new UserDataProto { ContactInfo = new ContactProto
            { ContactInfo = { new ContactInfoProto { ContactId = 11 }, new ContactInfoProto { ContactId = 12 }, new ContactInfoProto { ContactId = 13 } } } });
        Stage.Run(0.5f);
        MuiPhoneTool.Toggle();
        Stage.Pass(1.5f);
        var moments = new List<Picture> { Graphics.Read() };
        See(UIManager.Open<PhoneContactPanel>());
        TestGround.WaitFor(UIManager.Close(PanelEnum.PhoneContact));
        See(UIManager.Open<PhoneMusicPanel>());
        TestGround.WaitFor(UIManager.Close(PanelEnum.PhoneMusic));
        var call = UIManager.Open<PhoneDailingPanel>();
        TestGround.WaitFor(call);
        call.Result!.SetDailingType(PhoneDailingType.CallContact, 12);
        See(call);
        TestGround.WaitFor(UIManager.Open<AppBankPanel>());
        Stage.Pass(1);
        moments.Add(Graphics.Read());
        return Sheet.Of(moments, 2);

        void See(Task opening)
        {
            TestGround.WaitFor(opening);
            Stage.Pass(0.6f);
            moments.Add(Graphics.Read());
        }
    }
}
