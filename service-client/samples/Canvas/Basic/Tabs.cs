/*
 * Keeps the paged lists of characters behind a tab, with one Source per list that holds its next
 * link and its waiting and failed flags. SendRequest and Next both go through Request, which
 * follows a source's next link or, without one, asks for its first page. The answer comes back
 * through Finish, which applies it and then works out NextLinkState and EmptyState anew from all
 * the sources. Clear swaps the sources for new ones, which is how Finish recognises late answers.
 */
namespace KelvoSDK.Example;

public interface ITabModels
{
    void Next();

    void SendRequest();
}

/// <summary>Asks for the first page of one of the service's lists.</summary>
public delegate void FirstPageRequest(Action<List<CharacterModel>, ApiLinksFormat> onSuccess, Action<ApiErrorFormat> onError);

/// <summary>A tab gathers the pages of one or more lists, in the order in which they arrive.</summary>
public abstract class TabModelsList(params FirstPageRequest[] requests) : ITabModels
{
    private List<Source> sources = [.. requests.Select(request => new Source(request))];

    public event Action<string?>? Failed;

    public ReactiveListProperty<CharacterModel> LoadedTab { get; } = new();

    /// <summary>Whether there is more to load, or a failed request to try again.</summary>
    public ReactiveBoolProperty NextLinkState { get; } = new();

    /// <summary>Whether all has been loaded, and it was nothing.</summary>
    public ReactiveBoolProperty EmptyState { get; } = new();

    public bool IsCached { get; private set; }

    public void SendRequest()
    {
        // Once a page has arrived from any source this does nothing until Clear; a source that
        // failed meanwhile is asked again through Next.
        if (!IsCached)
            sources.ForEach(Request);
    }

    public void Next() => sources.FindAll(source => source.HasMore).ForEach(Request);

    public void AddRange(List<CharacterModel> list)
    {
        list.ForEach(LoadedTab.Add);
        IsCached = true;
    }

    /// <summary>Forgets the links too, and drops the answers that are still on their way: they may be another user's.</summary>
    public void Clear()
    {
        while (LoadedTab.Count() > 0)
            LoadedTab.RemoveAt(LoadedTab.Count() - 1);

        IsCached = false;
        // Source defines no equality, so Contains in Finish compares references, and a new object
        // with the same request does not count as the old one.
        sources = sources.ConvertAll(source => new Source(source.FirstPage));
        NextLinkState.Set(false);
        EmptyState.Set(false);
    }

    protected static FirstPageRequest OwnModels(int count) =>
        (onSuccess, onError) => HubApi.GetAccountCharacterModels(count, onSuccess, onError);

    protected static FirstPageRequest HeartedModels(int count) =>
        (onSuccess, onError) => HubApi.GetHearts(count, isFilterToAllowCharacterizationEveryone: false, onSuccess, onError);

    private void Request(Source source)
    {
        // A source has one request under way at a time, as a second would follow the same link and
        // add its page twice.
        if (source.IsWaiting)
            return;

        source.IsWaiting = true;
        source.HasFailed = false;
        NextLinkState.Set(false);
        SampleStage.Send(() =>
        {
            if (source.NextLink is { } link)
                link.RequestLink<List<CharacterModel>>(OnPage, OnError);
            else
                source.FirstPage(OnPage, OnError);
        }, OnError);

        void OnPage(List<CharacterModel> models, ApiLinksFormat links) => Finish(source, () =>
        {
            AddRange(models);
            source.NextLink = links.next;
        });

        void OnError(ApiErrorFormat error) => Finish(source, () =>
        {
            source.HasFailed = true;
            Failed?.Invoke(error.message);
        });
    }

    private void Finish(Source source, Action apply)
    {
        if (!sources.Contains(source))
            return;

        source.IsWaiting = false;
        apply();
        NextLinkState.Set(sources.Exists(each => each.HasMore));
        // With two sources, an empty first answer leaves this false while the other still waits.
        // It turns true when that one also comes back empty and without a link.
        EmptyState.Set(LoadedTab.Count() == 0 && !sources.Exists(each => each.IsWaiting || each.HasMore));
    }

    private sealed class Source(FirstPageRequest firstPage)
    {
        public ApiLink? NextLink;
        public bool IsWaiting, HasFailed;

        public FirstPageRequest FirstPage => firstPage;

        /// <summary>
        /// A failure leaves NextLink as it was, so Next repeats the same page, or the first page if
        /// there was no link yet.
        /// </summary>
        public bool HasMore => NextLink is not null || HasFailed;
    }
}

public sealed class AllTab(int loadModelSize) : TabModelsList(OwnModels(loadModelSize), HeartedModels(loadModelSize));

public sealed class YoursTab(int loadModelSize) : TabModelsList(OwnModels(loadModelSize));

public sealed class LikedTab(int loadModelSize) : TabModelsList(HeartedModels(loadModelSize));
