using System.Collections.Immutable;
using Kelvo.Main.Studio.Model;
using Kelvo.Util;
using KelvoSDK;
using OnPage = System.Action<System.Collections.Generic.List<KelvoSDK.CharacterModel>, KelvoSDK.ApiLinksFormat>;

namespace Kelvo.Main.Studio.Stage;

public sealed partial class ModelsViewModel
{
    /// <summary>One list of the service, fetched page by page. An error is final: a new source takes its place.</summary>
    /// <param name="apiName">Opens the message of every failure.</param>
    public abstract class ModelsSource(StageViewModel stage, bool isOwnedModels, string apiName)
    {
        protected const int PageSize = 10;

        private ApiLink? nextLink;
        private bool isReleased;

        public enum States
        {
            Uninitialized,
            Completed,
            Error,
        }

        public ImmutableArray<ModelViewModel> Models { get; private set; } = [];

        public States State { get; private set; }

        /// <summary>True from the first request on, before the <see cref="State"/> tells of its answer.</summary>
        public bool IsRequested { get; private set; }

        public bool IsOwnedModels { get; } = isOwnedModels;

        public bool CanLoadNext => nextLink is not null;

        public bool IsEmpty => Models.IsEmpty;

        protected StageViewModel Stage { get; } = stage;

        public void Load(Action<ModelsSource> onSucceeded, Action<ModelsSource, Exception> onFailed)
        {
            if (State != States.Uninitialized)
                throw new InvalidOperationException($"The first page of {apiName} has been answered already.");

            IsRequested = true;
            Request(RequestFirstPage, onSucceeded, onFailed);
        }

        public void LoadNext(Action<ModelsSource> onSucceeded, Action<ModelsSource, Exception> onFailed)
        {
            if (nextLink is not { } link || State != States.Completed)
                throw new InvalidOperationException($"{apiName} has no next page, or it is on its way.");

            // Without the link nobody can ask for the same page twice.
            nextLink = null;
            Request((onPage, onError) => link.RequestLink(onPage, onError), onSucceeded, onFailed);
        }

        public ModelViewModel ToModelViewModel(KelvoSDK.CharacterModel characterModel) =>
            new(new ModelModel(characterModel, IsOwnedModels), Stage);

        /// <summary>Lets go of the entries; a page that still arrives makes no new ones.</summary>
        public void Release()
        {
            isReleased = true;
            DropEntries();
        }

        protected abstract void RequestFirstPage(OnPage onPage, Action<ApiErrorFormat> onError);

        private void Request(
            Action<OnPage, Action<ApiErrorFormat>> send,
            Action<ModelsSource> onSucceeded,
            Action<ModelsSource, Exception> onFailed)
        {
            var isFirstPage = State == States.Uninitialized;
            Callback.Report(() => send(Accept, KelvoHubApiUtil.Wrapping(apiName, Fail)), () => { }, Fail);

            void Accept(List<KelvoSDK.CharacterModel> records, ApiLinksFormat links)
            {
                if (isReleased)
                    return;

                if (isFirstPage)
                {
                    DropEntries();
                    State = States.Completed;
                }

                nextLink = links.next;
                Models = Models.AddRange(records.Select(ToModelViewModel));
                onSucceeded(this);
            }

            void Fail(Exception error)
            {
                State = States.Error;
                onFailed(this, error);
            }
        }

        private void DropEntries()
        {
            foreach (var entry in Models)
                entry.Release();

            Models = [];
        }
    }

    /// <summary>The models of the user's own account.</summary>
    public sealed class AccountCharacterModelModelsSource(StageViewModel stage)
        : ModelsSource(stage, isOwnedModels: true, nameof(HubApi.GetAccountCharacterModels))
    {
        protected override void RequestFirstPage(OnPage onPage, Action<ApiErrorFormat> onError) =>
            HubApi.GetAccountCharacterModels(PageSize, onPage, onError);
    }

    /// <summary>The models that the user has hearted; in a room, only those that everyone may use as an avatar.</summary>
    public sealed class HeartsModelsSource(StageViewModel stage)
        : ModelsSource(stage, isOwnedModels: false, nameof(HubApi.GetHearts))
    {
        protected override void RequestFirstPage(OnPage onPage, Action<ApiErrorFormat> onError) =>
            HubApi.GetHearts(PageSize, Stage.IsMultiplayMode, onPage, onError);
    }
}
