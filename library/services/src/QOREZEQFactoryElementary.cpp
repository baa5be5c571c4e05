#include "QORZEQFactoryElementaryBase.h"
#include "component/Registration.h"

// Gives every annotation set the elementary factory.
class QOREZEQFactoryElementary : public QORZEQFactoryElementaryBase {};
QOR_EXTENSION(QOREZEQFactoryElementary, "QORZEQSet", QORIZEQFactoryElementary)
