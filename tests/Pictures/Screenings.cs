/*
 * Paints one interface into a 600 by 400 texture through a root of its own and then uses that
 * texture twice, on a sprite in the world and as the background of a card on the screen. Around
 * these stand a widget on a board in the world, a burst of particles painted onto the card, and a
 * document whose clips are nested. Build puts the parts together; ShowSparks needs the finished
 * card, because its particle image takes the card as target.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>A part of the interface is drawn into a picture, which hangs in the world and on another part of the interface.</summary>
public class Screenings : InterfacePicture
{
    /// <summary>
    /// A document that tests clipping: a rotated card with round corners cuts off a stripe and a disc, and the disc cuts off a stripe of
    /// its own.
    /// </summary>
    const string Cut = """
        <Layout>
          <Element style="position: absolute; left: 1500px; top: 720px; width: 300px; height: 200px;
              rotate: 25deg; overflow: hidden; border-radius: 40px; background-color: #16202C">
            <Element style="position: absolute; left: -100px; top: 130px; width: 600px; height: 40px; background-color: #45576A"/>
            <Element style="position: absolute; left: -30px; top: -30px; width: 160px; height: 160px;
                overflow: hidden; border-radius: 80px; background-color: #2D3B4B">
              <Element style="position: absolute; left: -100px; top: 60px; width: 600px; height: 40px; background-color: #FFB224"/>
            </Element>
          </Element>
        </Layout>
        """;

    protected override void Build()
    {
        ShowGround();
        Prepare();
        var phone = new Root { CanvasHeight = 400, Target = new RenderTarget(600, 400) };
        phone.AddSheet(Layouts.Sheet("UI/Common.css"));
        phone.Add(Text("display", "16:42"));
        phone.Add(Text("heading accent", "Thursday, 18 June"));
        var bar = new MProgressBar();
        bar.SetValue(0.4f);
        phone.Add(bar);
        Roots.Show(phone);

        var sign = new SceneObject("sign").Add<Sprite>();
        sign.Transform.SetPose(new Vector3(0, 1.4f, 0), Angles.ToRotation(new Vector3(0, -30, 0)));
        // 3 by 2 has the same ratio as the 600 by 400 texture, so the picture is not stretched;
        // 420 by 280 on the card below keeps it too.
        sign.Size = new Vector2(3, 2);
        sign.Painted = phone.Target.Texture;

        var board = new SceneObject("board").Add<SceneUi>();
        board.Transform.Position = new Vector3(2.4f, 2.2f, -1);
        // Neither task is awaited, so Build goes on while the board and its widget are still being
        // set up.
        board.Init(Vector3.Zero, new Vector3(2, 2, 1), Vector3.Zero).Forget();
        board.AddUI(new Note { RootElement = Text("title", "For sale") }).Forget();

        var card = new Element();
        card.AddClass("plate");
        card.Style.Position = Position.Absolute;
        card.Style.Left = 60;
        card.Style.Top = 60;
        card.Style.Width = 420;
        card.Style.Height = 280;
        card.Style.BackgroundImage = new TexturePicture(phone.Target.Texture);
        card.Style.Rotate = -6;
        Show(card);
        ShowSparks(card);
        Show(new LayoutDocument("Cut", Cut, Fail).MakeBare(Fail));

        static void Fail(int line, string fault) => Log.Error($"Cut({line}): {fault}");
    }

    void ShowSparks(Element card)
    {
        var sparks = new SceneObject("sparks").Add<Particles>();
        // With a rate of zero, the particles come from the single burst of 60 below.
        sparks.Rate = 0;
        sparks.Speed = new Vector2(60, 160);
        sparks.Spread = 90;
        sparks.StartSize = 14;
        sparks.EndSize = 4;
        sparks.StartColor = Color32.Rgb(0xFFB224);
        sparks.Burst(60);
        // The particles are drawn on the card only.
        sparks.Object.IsActive = false;
        var image = new MParticleImage { Target = card, Texture = Texture.White, ParticleSystem = sparks, Active = true };
        // The image is repainted after the late phase of the game loop, so the card shows the
        // particles moving.
        GameLoop.Current.AfterLate += image.Repaint;
        Show(image);
    }

    static MLabel Text(string classes, string text)
    {
        var label = new MLabel { Text = text };
        // The classes are separated by single spaces: "heading accent" adds two classes to the
        // label.
        foreach (var name in classes.Split(' '))
            label.AddClass(name);
        return label;
    }

    /// <summary>
    /// A closed type without members of its own, which lets Build create a widget and hand it a
    /// root element directly.
    /// </summary>
    sealed class Note : UIWidget<UIView>;
}
