using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Missions;

/// A reward on screen that can be collected alone or with the others of its list.
public interface IAutoCollectable
{
    bool CanCollect { get; }
    int Id { get; }
    bool ShowResultScreen { get; }
    bool SceneObjectActive { get; }
}

/// The rewards that one call collects.
public sealed class CollectInfos<T, U>
    where T : IAutoCollectable
    where U : CollectRequest, new()
{
    public readonly List<T> collectable = [];
    public readonly U request;
    public readonly bool resultScreen;

    public CollectInfos(
        bool autoCollect,
        MissionListData.ResultType resultType,
        IEnumerable<T> elementsToCheck,
        T clickedElement,
        int missionListId
    )
    {
        // The tapped one is sent even if it looks closed here: the server decides.
        collectable.AddRange(autoCollect ? elementsToCheck.Where(e => e.CanCollect && e.SceneObjectActive) : [clickedElement]);
        request = new() { missionListId = missionListId, Ids = collectable.ConvertAll(e => e.Id) };
        resultScreen =
            resultType == MissionListData.ResultType.SCREEN
            || resultType == MissionListData.ResultType.SCREEN_BY_MISSION && collectable.Exists(e => e.ShowResultScreen);
    }

    public string Error => $"Error collecting {request.missionListId} : {{{string.Concat(request.Ids.Select(id => $"{id}, "))}}}";
}

/// Collects the rewards of missions, achievements and mission chests.
public static class MissionNetworkHelper
{
    public static void CollectMission<T>(
        Collecting collecting,
        MissionListData missionList,
        T clickedElement,
        IEnumerable<T> elementsToCheck,
        Action<CollectInfos<T, MissionCollectRequest>, BaseLootResponse> succeeded
    )
        where T : IAutoCollectable
    {
        var (source, name) =
            missionList.type == MissionListData.Type.ACHIEVEMENT
                ? (ReceivableSourceEnum.ACHIEVEMENT, "Achievement_Transaction")
                : (ReceivableSourceEnum.MISSION, "Mission_Transaction");
        var infos = new CollectInfos<T, MissionCollectRequest>(
            missionList.autoCollect,
            missionList.resultType,
            elementsToCheck,
            clickedElement,
            missionList.internalId
        );
        Collect(Calls.CollectMissions, collecting, infos, missionList, source, name, succeeded);
    }

    public static void CollectChest<T>(
        Collecting collecting,
        MissionListData missionList,
        T clickedElement,
        IEnumerable<T> elementsToCheck,
        Action<CollectInfos<T, ChestCollectRequest>, BaseLootResponse> succeeded
    )
        where T : IAutoCollectable
    {
        var infos = new CollectInfos<T, ChestCollectRequest>(
            missionList.chestData.autoCollect,
            MissionListData.ResultType.NONE,
            elementsToCheck,
            clickedElement,
            missionList.internalId
        );
        Collect(
            Calls.CollectChests,
            collecting,
            infos,
            missionList,
            ReceivableSourceEnum.MISSION_CHEST,
            "Mission_Chest_Transaction",
            succeeded
        );
    }

    static void Collect<T, U>(
        Call<U, BaseLootResponse> call,
        Collecting collecting,
        CollectInfos<T, U> infos,
        MissionListData missionList,
        ReceivableSourceEnum source,
        string transactionSource,
        Action<CollectInfos<T, U>, BaseLootResponse> succeeded
    )
        where T : IAutoCollectable
        where U : CollectRequest, new() => call.Send(infos.request, result =>
        {
            if (!result.Succeeded(out BaseLootResponse? answer))
            {
                Log.Error(infos.Error);
                result.Tell("MISSION_COLLECT_ERROR_TITLE");
                collecting.OnFailed();
                return;
            }
            answer.baseSource = source;
            succeeded(infos, answer);
            var eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData();
            if (eventData?.MissionList != missionList)
                eventData = null;
            TrackingManager.TrackTransaction(missionList.trackingName + "_Transaction", source, answer, transactionSource, eventData);
        });

    /// To be called once the server has answered: it has marked these rewards as claimed, too.
    public static void SetClaimed(this CollectRequest request)
    {
        var missions = UserInfo.Get().MissionsStatusManager;
        if (request is ChestCollectRequest)
            missions.SetChestClaimed(request.missionListId, request.Ids);
        else
            missions.SetMissionsClaimed(request.missionListId, request.Ids);
    }
}
