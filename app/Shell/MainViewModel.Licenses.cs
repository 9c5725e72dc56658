using System.Collections.Immutable;
using Kelvo.Main.License;

namespace Kelvo.Main;

// The notices that the licences screen lists.
public sealed partial class MainViewModel
{
    public ImmutableArray<LicenseViewModel> Licenses =>
        field.IsDefault ? field = [.. Kelvo.License.items.Select(license => new LicenseViewModel(Resources, license))] : field;
}
