using Kelvo.Desktop;
using KelvoSDK.Networking;
using KelvoSDK.OAuth;

namespace KelvoSDK.Samples;

/// <summary>Every sample's scene begins with this: a camera, a light, a canvas, and what stands for the browser.</summary>
public sealed class SampleStage : SceneComponent, ILateUpdate
{
    private readonly Action onLeave;
    private readonly TextGraphic notice;
    private bool isLeaving;

    public SampleStage(string title, ServicesConnection services, Action onLeave)
    {
        this.onLeave = onLeave;
        Camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30, BackgroundColor = Ui.Backdrop });
        Camera.Transform.Position = new Vector3(0, 1.1f, 4.4f);
        Camera.Transform.LookAt(new Vector3(0, 0.8f, 0));
        new SceneObject("Light").AddComponent<Light>().Transform.EulerAngles = new Vector3(25, 160, 0);

        var root = Ui.Canvas(title);
        var header = root.Row().Span(Axis.X, 12, -12).Fix(Axis.Y, 64, anchor: 1, pivot: 1);
        header.PlainButton("‹ Samples", () => isLeaving = true).Rect.Width(130);
        header.Heading(title);
        Canvas = root.Child("Sample").Fill();
        Toolbar = Canvas.Row().Fix(Axis.Y, 72, anchor: 0, pivot: 0);
        Toolbar.Owner.AddComponent(new ContentFitter { Horizontal = ContentFit.Preferred });
        Configuration = root.Owner.AddComponent(new SampleSignIn(root, services)).Configuration;
        notice = root.Banner();
        root.Owner.AddComponent(this);
    }

    public SDKConfiguration Configuration { get; }

    public Camera Camera { get; }

    /// <summary>A model that is put below this object stands in the middle of the picture.</summary>
    public SceneObject ModelRoot { get; } = new("Model");

    public UIRect Canvas { get; }

    /// <summary>The row for the sample's main buttons; whatever is added to <see cref="Canvas"/> lies over it.</summary>
    public UIRect Toolbar { get; }

    /// <summary>The content builder makes this figure of boxes.</summary>
    public static byte[] ReadBlockman() =>
        File.ReadAllBytes(Path.Combine(LocalServicesConnection.BuiltContentFolder, "built-in", "Blockman.vrm"));

    /// <summary>
    /// Guards the next call of a chain: once another sample is open, the client's login is that sample's, and the chain ends.
    /// </summary>
    public static Action<T> WithThisLogin<T>(Action<T> next)
    {
        var login = PathUtil.OAuthFilePath;
        return result =>
        {
            if (PathUtil.OAuthFilePath == login)
                next(result);
        };
    }

    /// <summary>
    /// Sends a request. If the client has no login any more, since the service has not renewed it, it throws at once; here that
    /// is an error like any other.
    /// </summary>
    public static void Send(Action request, Action<ApiErrorFormat> onError)
    {
        try
        {
            request();
        }
        catch (OAuthLoader.OAuthLoadFailException)
        {
            onError(new ApiErrorFormat { message = "Please sign in again." });
        }
    }

    /// <summary>Shows the text in a banner until the next click.</summary>
    public void Notify(string text)
    {
        if (!IsAlive)
            return;

        notice.Text = text;
        notice.Rect.ParentRect!.Show(true);
    }

    /// <summary>A new model or artwork is its owner's alone, so the page gets a ticket that tells it who is looking.</summary>
    public void OpenPage(Uri page)
    {
        if (!IsAlive || !Authentication.Instance.IsAuthorized())
            return;

        new GenericDataRequest<TicketAnswer>("/api/browser_tickets") { Methods = HTTPMethods.Post }.SendRequest(
            (answer, _) => Open(new Uri(page, $"?ticket={Uri.EscapeDataString(answer.ticket)}")), _ => Open(page));

        void Open(Uri address) =>
            Device.Current.OpenBrowser(address, () => Notify($"No browser could open {page}"), isSecret: true);
    }

    public void LateUpdate()
    {
        if (Fingers.All.Count > 0)
            notice.Rect.ParentRect!.Show(false);

        // This runs late, so that an open dropdown has had its turn at the key.
        if (isLeaving || UIInput.TakeBack())
            onLeave();
    }

    private sealed record TicketAnswer(string ticket);
}
