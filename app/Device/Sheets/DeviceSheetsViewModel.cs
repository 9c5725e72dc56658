using System.Collections.ObjectModel;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Sheets;

/// <summary>
/// The sheets that stand in for a phone's own screens. Making it is enough: browser, sharing and sign-in find it, the window
/// asks it before closing, and it takes the back key before any screen can.
/// </summary>
public sealed class DeviceSheetsViewModel : ViewModel
{
    private readonly Func<bool> hasUnsavedChanges;

    static DeviceSheetsViewModel() => FrameLoop.Ended.AddListener(() => Current = null);

    /// <param name="hasUnsavedChanges">Whether an edit is open that has changes.</param>
    public DeviceSheetsViewModel(Resources resources, Action<string> showToast, Func<bool> hasUnsavedChanges) : base(resources)
    {
        this.hasUnsavedChanges = hasUnsavedChanges;
        ShowToast = showToast;
        Current = this;
        WindowHost.Current?.MayClose = MayClose;
    }

    public static DeviceSheetsViewModel? Current
    {
        get;
        private set
        {
            if (field is not null)
                FrameLoop.Input.RemoveListener(field.TakeBackKey);

            field = value;
            if (field is not null)
                FrameLoop.Input.AddListener(field.TakeBackKey);
        }
    }

    /// <summary>From the lowest to the topmost, with those that are fading out.</summary>
    public ObservableCollection<SheetViewModel> Sheets { get; } = [];

    internal static DeviceSheetsViewModel Required =>
        Current ?? throw new InvalidOperationException($"No {nameof(DeviceSheetsViewModel)} has been made.");

    internal Action<string> ShowToast { get; }

    internal AddressSheetViewModel? Address => Topmost<AddressSheetViewModel>();

    /// <summary>Answers the user who closes the window: no, with a question, when that would lose an edit unasked.</summary>
    public bool MayClose()
    {
        if (Topmost<CloseSheetViewModel>() is not null || !hasUnsavedChanges())
            return true;

        Show(new CloseSheetViewModel(Resources));
        return false;
    }

    public void ShowSignIn(PrivateSignIn exchange, SignInRequest request) =>
        Show(new PrivateSignInViewModel(Resources, exchange, request)).Start();

    public void ShowSignIn(LoopbackRedirect redirect, SignInRequest request) =>
        Show(new BrowserSignInViewModel(Resources, redirect, request)).Start();

    internal void ShowAddress(Uri page, bool withLoginSession) =>
        Show(new AddressSheetViewModel(Resources, page, withLoginSession));

    private T? Topmost<T>() where T : SheetViewModel => Sheets.OfType<T>().LastOrDefault(sheet => sheet.IsOpen);

    private T Show<T>(T sheet) where T : SheetViewModel
    {
        Topmost<T>()?.Close();

        // A field below must not go on taking the keys.
        Focus.Set(null);
        sheet.Gone += () => Sheets.Remove(sheet);
        Sheets.Add(sheet);
        FrameTasks.Start(sheet.Move());
        return sheet;
    }

    private void TakeBackKey()
    {
        if (Sheets.Count > 0 && UIInput.TakeBack())
            Topmost<SheetViewModel>()?.Cancel();
    }
}
