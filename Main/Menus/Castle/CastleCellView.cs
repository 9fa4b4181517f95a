using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

/// One cell of a castle's floor. The nearer the player is, the more it shows.
public sealed partial class CastleCellView : Component
{
    public enum State
    {
        /// Taken or passed.
        COMPLETED,

        /// Shows everything, and opens with a tap.
        REGULAR,

        /// Shows only what stands in it.
        PREVIEW,
        EMPTY,
        FALLEN,
        INVALID,
    }

    public int idCastleCellView;
    public int cellColumn;
    public int seed;
    public int battlePower;
    public CastleCellType cellType;
    public List<PlayableUnitConfig> units = [];

    /// Its place in the column, as in <see cref="CastleCode.HeightOf"/>.
    public float positionCell;
    public bool canInteract;
    public State state = State.INVALID;

    public bool IsBattle => cellType.Room.Battle != null;

    public CastleBattleType GetCastleBattleType() => cellType.Room.Battle ?? CastleBattleType.Standard;

    /// Whether it is the player's cell or a neighbour in the next column.
    public bool IsAccessibleFromPosition(int column, int cellId, float position) =>
        cellColumn == column && idCastleCellView == cellId || cellColumn == column + 1 && Math.Abs(positionCell - position) == 0.5f;

    /// <param name="playerRange">columns from the player to this cell</param>
    public void Init(CastleCellType type, string skin, int column, float position, int playerRange, int previewRange, int viewRange)
    {
        cellType = type;
        cellColumn = column;
        positionCell = position;
        skinName = skin;
        state =
            playerRange <= 0 ? State.COMPLETED
            : viewRange >= playerRange ? State.REGULAR
            : previewRange >= playerRange || type.Room.NeverHidden ? State.PREVIEW
            : State.EMPTY;
        canInteract = state == State.REGULAR;
        UpdateView();
    }

    /// To be called when the player has moved.
    public void UpdatePlayerRange(int playerColumn, int playerCellId, int previewRange, int viewRange)
    {
        if (state is State.COMPLETED or State.FALLEN)
            return;
        var distance = cellColumn - playerColumn;
        if (distance == 0)
        {
            if (idCastleCellView == playerCellId)
                Completed();
            return;
        }
        if (viewRange >= distance)
        {
            if (state == State.REGULAR)
                return;
            (state, canInteract) = (State.REGULAR, true);
            ComeNear();
        }
        else if (state != State.PREVIEW && previewRange >= distance)
        {
            state = State.PREVIEW;
            ComeNear();
        }
    }

    public void Completed()
    {
        canInteract = false;
        DisappearHand();
        state = State.COMPLETED;
        ComeToRest();
    }

    /// Shows a chest until the player has chosen a blessing for the won battle.
    public void ChestAvailable()
    {
        cellType = CastleCellType.CHEST;
        state = State.REGULAR;
        canInteract = true;
        UpdateView();
    }

    public void SetAnimCellFall()
    {
        DisappearHand();
        (state, canInteract) = (State.FALLEN, false);
        Fall();
    }

    public void AppearHand() => ShowHand(true);

    public void DisappearHand() => ShowHand(false);

    void ShowHand(bool shown)
    {
        handPointer.Active = shown;
        FitArea();
    }

    public void SetEnemies(List<PlayableUnitConfig> enemies, int power)
    {
        (units, battlePower) = (enemies, power);
        battleTextPower.text = TextProvider.BigNumbers(power);
    }
}
