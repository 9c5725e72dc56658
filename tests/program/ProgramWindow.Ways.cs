namespace Kelvo.Tests;

// The ways through the program that every new user goes.
internal sealed partial class ProgramWindow
{
    /// <summary>From the first screen to the choice of a character.</summary>
    public void SignIn(string name)
    {
        WaitFor("Welcome/Start");
        Keep("welcome");
        Click("Welcome/Start");
        Click("UserAgreement/Agree");
        WaitFor("SheetTransform/Cancel");
        Type(name);
        Keep("sign-in");
        Click("SheetTransform/Confirm");
        Click("BundleDownloadConfirmation/OK");
    }

    /// <summary>From there to Home.</summary>
    public void MakeCharacter(string type, string name)
    {
        Click($"CharacterTypeSelection/{type}");
        WaitFor("ModelPresetsSelection/Confirm");
        Keep("editor");
        Click("ModelPresetsSelection/Confirm");
        WaitFor("CharacterNaming/Field");
        Type(name);
        Keep("naming");
        Click("CharacterNaming/Confirm");
        WaitFor("Home/Hint");
        Keep("hint");
        Click("Home/Hint");
    }
}
