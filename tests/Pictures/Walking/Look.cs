/*
 * Measures how much the player's feet slide while he is steered over the course, and saves a sheet
 * of pictures from the side. Environment variables set the run: WALK the keys, EVERY and SKIP the
 * frames to photograph, TRACE a line of numbers per frame. The local function Frame runs after
 * each frame, moves the camera along and compares the feet with their places in the frame before,
 * which it keeps in captured variables. Slips are gathered per animation state and summed up at
 * the end.
 */
using Engine.Animation;
using Xunit;
namespace PicturesTests.Walking;
public class Look
{
    [Fact]
    public void See()
    {
        Log.Written += (level, text, exception) => Console.WriteLine($"{level}: {text} {exception}");
        // BuildContent is looked up by its name as a string, so renaming it breaks this only when
        // the test runs.
        var content = typeof(PictureTest).GetMethod("BuildContent", System.Reflection.BindingFlags.NonPublic|System.Reflection.BindingFlags.Static)!.Invoke(null,null) as string;
        Stage.Open();
        Course.Build();
        TestGround.Enter(content!, new Vector3(0, 0.1f, 0));
        var p = TestGround.Player;
        var side = new SceneObject("Side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 30;
        var bones = new BodyBones(p.Transform);
        var shots = new List<Picture>();
        int n = 0; float lastL=0; Vector3 lf=default, rf=default; 
        var slips = new Dictionary<string, List<float>>();
        void Frame(string label, bool shoot)
        {
            var at = p.Transform.Position;
            side.Transform.Position = at + new Vector3(-5.5f, 1.4f, 0.6f);
            side.Transform.LookAt(at + new Vector3(0, 0.95f, 0.3f));
            var (l, r) = (bones.LeftLeg!.End.Position, bones.RightLeg!.End.Position);
            if (Environment.GetEnvironmentVariable("TRACE") != null)
            {
                var hl = l.Y - at.Y; var hr = r.Y - at.Y;
                Console.WriteLine($"{n,4} {label,-8} {p.FsmComp.CurrentState!.GetType().Name,-14}{p.FsmComp.StateId & 0xffff,3} pos {at.Z:0.000} {at.Y:0.000} v {(n>0? (at.Z-lastL)*60:0):0.00}  L {hl:0.000} {(l.Z-lf.Z)*60:0.00}  R {hr:0.000} {(r.Z-rf.Z)*60:0.00} hips {bones.Hips!.Position.Y-at.Y:0.000}");
            }
            // The first frame has nothing to compare with. A foot lower than 0.108 m above the
            // player's position counts as standing, and its level movement per frame times 60 is
            // its speed: 0.005 m gives 0.3 m/s. With both feet down only the slower one counts, as
            // the other may be about to lift.
            if (n > 0)
            {
                var slip = new List<float>();
                if (l.Y - at.Y < 0.088f + 0.02f) slip.Add(new Vector2(l.X - lf.X, l.Z - lf.Z).Length() * 60);
                if (r.Y - at.Y < 0.088f + 0.02f) slip.Add(new Vector2(r.X - rf.X, r.Z - rf.Z).Length() * 60);
                var key = $"{p.FsmComp.CurrentState!.GetType().Name}/{p.FsmComp.StateId & 0xffff}";
                if (slip.Count > 0) { if (!slips.TryGetValue(key, out var list)) slips[key] = list = []; list.Add(slip.Min()); }
            }
            lastL = at.Z; lf = l; rf = r; n++;
        }
        // Parts are separated by semicolons; the last word of each is its seconds, the others are
        // keys, and "-" means none. The default holds W for 2 seconds, then nothing for 1.
        var script = Environment.GetEnvironmentVariable("WALK") ?? "W 2;- 1";
        var every = int.Parse(Environment.GetEnvironmentVariable("EVERY") ?? "6");
        var skip = int.Parse(Environment.GetEnvironmentVariable("SKIP") ?? "0");
        foreach (var part in script.Split(';'))
        {
            var w = part.Trim().Split(' ');
            var keys = string.Join(' ', w[..^1].Where(k => k != "-"));
            TestGround.Hold(keys, double.Parse(w[^1]), () =>
            {
                Frame(keys, false);
                // Frame has already raised n, so by default the first picture is taken at frame 6.
                // After 20 pictures no more are added.
                if (n >= skip && n % every == 0 && shots.Count < 20)
                    shots.Add(Graphics.Read().Resized(512, 288));
            });
        }
        foreach (var (key, list) in slips) Console.WriteLine($"{key}: slip mean {list.Average():0.00} worst {list.Max():0.00} of {list.Count}");
        Console.WriteLine($"ends at {p.Transform.Position} {p.FsmComp.CurrentState!.GetType().Name}");
        Sheet.Of(shots, 4).Save("/tmp/body-sheet.png");
    }
}
