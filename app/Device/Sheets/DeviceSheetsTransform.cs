/*
 * Draws one SheetTransform for each entry of the view model's Sheets, and picks its body by the
 * type of the sheet.
 */
namespace Kelvo.Sheets;

/// <summary>Shows the sheets. It goes last into the root view and fills the window; without a sheet it is empty.</summary>
public sealed class DeviceSheetsTransform : Page<DeviceSheetsViewModel>
{
    public DeviceSheetsTransform()
    {
        X = Fill();
        Y = Fill();
        ItemTemplate = new ByKind();
        this[ItemsSourceProperty] = Bind(model => model.Sheets);
    }

    private sealed class ByKind : DataTemplateSelector
    {
        /// <summary>
        /// A type without a case gets no body, the danger button and first focus on Cancel. That
        /// suits CloseSheetViewModel, but a new harmless sheet needs a case of its own.
        /// </summary>
        protected override DataTemplate OnSelectTemplate(object? item, Element container) => new(() => item switch
        {
            PrivateSignInViewModel => new SheetTransform(new PrivateSignInTransform()),
            AddressSheetViewModel => new SheetTransform(AddressBox()),
            BrowserSignInViewModel => new SheetTransform(new LoadingIndicatorTransform()),
            _ => new SheetTransform(body: null, isDangerous: true),
        });

        /// <summary>
        /// Address is cut to 120 characters and an ellipsis for display, while copying takes the
        /// whole address.
        /// </summary>
        private static Element AddressBox() => new()
        {
            Children =
            {
                new VerticalLayoutGroup { Padding = new(Left: 6, Right: 6, Top: 6, Bottom: 6) },
                new CornerRadius { Color = Gray10, Radius = 4 },
                SheetTransform.Paragraph(Binding.Bind<AddressSheetViewModel>(sheet => sheet.Address), 6, Gray90),
            },
        };
    }
}
