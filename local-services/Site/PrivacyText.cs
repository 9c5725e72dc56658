namespace Kelvo.LocalServices;

/// <summary>The privacy policy in short, as the window shows it in a dialog. Any change has every account asked again.</summary>
internal static class PrivacyText
{
    public static readonly Bilingual Default = new(
        "Kelvo's services keep your name, your hearts, and the models and photos that you upload. Shared services also keep a "
        + "hash of your password. Others see a model only when you publish it or wear it in a room; a photo that you post is "
        + "public. Nothing is passed on to anybody else.",
        "Kelvoのサービスは、名前、ハート、アップロードされたモデルと写真を保存します。共有サービスはパスワードのハッシュも保存します。"
        + "モデルは、公開したときとルームで使用したときだけ他の人に表示されます。投稿した写真は公開されます。第三者には何も提供しません。");
}
